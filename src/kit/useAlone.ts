import { useRef, useState } from 'react'

/**
 * For what a tap sets off: while that runs, another tap sets off nothing. Work that answers true has
 * closed what was tapped, which takes no more taps on its way out.
 */
export function useAlone() {
  const running = useRef(false)
  const [busy, setBusy] = useState(false)
  const set = (on: boolean) => {
    running.current = on
    setBusy(on)
  }
  const alone = async (work: () => Promise<unknown>): Promise<void> => {
    if (running.current) return
    set(true)
    const closing = await work().catch((error: unknown) => {
      set(false)
      throw error
    })
    if (closing !== true) set(false)
  }
  return { busy, alone }
}
