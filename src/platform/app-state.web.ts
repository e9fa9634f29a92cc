/**
 * Reports whether the page is visible whenever that changes; the returned function stops it.
 */
export function onForegroundChange(listener: (active: boolean) => void): () => void {
  const report = () => listener(document.visibilityState === 'visible')
  document.addEventListener('visibilitychange', report)
  return () => document.removeEventListener('visibilitychange', report)
}
