import { useEffect, useState } from 'react'

/** How long it takes a dialog to rise or to sink, and a screen to come. */
export const MOVE_MS = 300

/**
 * False while something still comes up under the finger, and again when its content is replaced:
 * nobody can have read it yet.
 */
export function useStanding(open: boolean, content: unknown): boolean {
  const [seen, setSeen] = useState({ open, content, stands: false })
  if (seen.open !== open || seen.content !== content) setSeen({ open, content, stands: false })

  // biome-ignore lint/correctness/useExhaustiveDependencies: other content must be read anew
  useEffect(() => {
    if (!open) return
    const timer = setTimeout(() => setSeen((now) => ({ ...now, stands: true })), MOVE_MS)
    return () => clearTimeout(timer)
  }, [open, content])

  return open && seen.stands
}
