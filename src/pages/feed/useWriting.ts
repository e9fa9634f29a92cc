import { useCallback, useEffect, useRef, useState } from 'react'
import { writesOnScreen } from '@/platform/keyboard'
import { EditorProxy } from './editor/bridge'

/** The focus is nowhere for a moment while it moves from the text to a button. */
const MOVE_MS = 150

/** Whether the user writes: the keyboard shows or, where keys are of plastic, the text has the focus. */
export function useWriting() {
  const [keyboard, setKeyboard] = useState(false)
  const [focused, setFocused] = useState(false)
  const places = useRef(new Set<'text' | 'toolbar'>())
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)

  const moveFocus = useCallback((place: 'text' | 'toolbar', has: boolean) => {
    if (has) places.current.add(place)
    else places.current.delete(place)
    clearTimeout(timer.current)
    timer.current = setTimeout(
      () => setFocused(places.current.size > 0),
      places.current.size > 0 ? 0 : MOVE_MS,
    )
  }, [])

  useEffect(() => {
    const editor = EditorProxy.current
    if (writesOnScreen || !editor) return
    const id = editor.addListener((event) => {
      if (event.type === 'focus') moveFocus('text', event.payload)
    })
    return () => {
      editor.removeListener(id)
      clearTimeout(timer.current)
    }
  }, [moveFocus])

  return { writing: keyboard || focused, setKeyboard, moveFocus }
}
