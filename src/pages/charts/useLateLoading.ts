import { useEffect } from 'react'
import { showLoading } from '@/utils/toast'

/** The indicator holds all touches for a while, so what comes soon goes without it. */
const PATIENCE_MS = 400

/** Shows the loading indicator over what is still late after a moment. */
export function useLateLoading(isLate: boolean): void {
  useEffect(() => {
    if (!isLate) return
    let shown = false
    const timer = setTimeout(() => {
      shown = true
      void showLoading(true)
    }, PATIENCE_MS)
    return () => {
      clearTimeout(timer)
      if (shown) void showLoading(false)
    }
  }, [isLate])
}
