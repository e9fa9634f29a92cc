import { useRef } from 'react'

const QUICK_MS = 300

/**
 * For places where the second tap of a double tap would undo the first. Each call counts as a tap and
 * answers whether it followed the last one at once.
 */
export function useQuickTap(): () => boolean {
  const last = useRef(0)
  return () => {
    const before = last.current
    last.current = Date.now()
    return last.current - before < QUICK_MS
  }
}
