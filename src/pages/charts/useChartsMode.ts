import { useEffect, useState } from 'react'
import { kvStore } from '@/platform/kv-store'

export type ChartsMode = 'year' | 'month'

const KEY = 'chartsMode'

const report = (error: unknown) => console.warn(`[${KEY}]:`, error)

/** Whether the user looked at years or at months last; undefined until that is read. */
export function useChartsMode() {
  const [mode, setMode] = useState<ChartsMode>()
  useEffect(() => {
    kvStore
      .get(KEY)
      .catch(report)
      .then((stored) => setMode((chosen) => chosen ?? (stored === 'year' ? 'year' : 'month')))
  }, [])
  const choose = (next: ChartsMode) => {
    setMode(next)
    kvStore.set(KEY, next).catch(report)
  }
  return [mode, choose] as const
}
