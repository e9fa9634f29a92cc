import { useEffect, useEffectEvent } from 'react'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { speak } from '@/platform/spoken'

const RESULTS: Words = { en: 'results', zh_cn: '条结果', zh_tw: '筆結果' }

/** Tells a screen reader how much a search has found so far: rows arrive without a word. */
export function useSpokenCount(count: number): void {
  const say = useOwnWords()
  const tell = useEffectEvent(() => speak(`${count} ${say(RESULTS)}`))
  useEffect(() => {
    if (count > 0) tell()
  }, [count])
}
