import { useEffect, useEffectEvent } from 'react'
import { useText } from '@/i18n/i18n'
import { speak } from '@/platform/spoken'

/** Tells a screen reader how much a search has found so far: rows arrive without a word. */
export function useSpokenCount(count: number): void {
  const t = useText()
  const tell = useEffectEvent(() => speak(t('search_results', { count })))
  useEffect(() => {
    if (count > 0) tell()
  }, [count])
}
