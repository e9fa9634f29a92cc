import { useLayoutEffect, useRef, useState } from 'react'
import { takeTurn } from '@/platform/relay-turns'

/** The browser keeps them: they need no connection. */
const kept = new Set<string>()

/** Pictures come through the relay a few at a time; without an address there is nothing to wait for. */
export function usePictureTurn(address: string, attempt: number) {
  const wanted = address && `${attempt} ${address}`
  const [begun, setBegun] = useState('')
  const turn = useRef<() => void>(undefined)
  useLayoutEffect(() => {
    if (!wanted) return
    const begin = () => setBegun(wanted)
    if (kept.has(address)) return begin()
    const end = takeTurn({ isPicture: true, begin })
    turn.current = end
    return end
  }, [wanted, address])
  return {
    begun: wanted === '' || begun === wanted,
    end: (loaded: boolean) => {
      if (loaded && address) kept.add(address)
      turn.current?.()
    },
  }
}
