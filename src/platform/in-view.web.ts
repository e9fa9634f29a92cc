/** The browser itself delays pictures that are marked as lazy. */
export function onceInView(_view: unknown, report: () => void): () => void {
  report()
  return () => {}
}
