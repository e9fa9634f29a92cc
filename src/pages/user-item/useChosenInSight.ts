import { useRef } from 'react'
import type { LayoutChangeEvent, ScrollView } from 'react-native'

/** Lets a strip begin where its chosen entry can be seen; from then on it stays where the user puts it. */
export function useChosenInSight(margin: number) {
  const strip = useRef<ScrollView>(null)
  const placed = useRef(false)
  const onEntryLayout = (isChosen: boolean, { nativeEvent }: LayoutChangeEvent) => {
    if (!isChosen || placed.current) return
    placed.current = true
    strip.current?.scrollTo({ x: nativeEvent.layout.x - margin, animated: false })
  }
  return { strip, onEntryLayout }
}
