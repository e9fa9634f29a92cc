import { useRef, useState } from 'react'
import { Keyboard } from 'react-native'
import type { EntryKey } from '@/works/entry-layouts'

/** The one sheet that can be open. What needs the screen for itself waits until it has gone. */
export function useSheet() {
  const [sheet, setSheet] = useState<{ name: EntryKey; visible: boolean } | null>(null)
  const waiting = useRef<() => void>(undefined)

  const open = (name: EntryKey) => {
    Keyboard.dismiss()
    setSheet({ name, visible: true })
  }
  const close = (then?: () => void) => {
    if (!sheet?.visible) return
    waiting.current = then
    Keyboard.dismiss()
    setSheet({ ...sheet, visible: false })
  }
  const onDismiss = () => {
    const then = waiting.current
    waiting.current = undefined
    setSheet(null)
    then?.()
  }
  return { sheet, open, close, onDismiss }
}
