export function onDomEvent<K extends keyof HTMLElementEventMap>(
  view: unknown,
  type: K,
  listener: (event: HTMLElementEventMap[K]) => void,
): () => void {
  if (!(view instanceof HTMLElement)) return () => {}
  // Not passive, so that a listener may keep the page from scrolling.
  view.addEventListener(type, listener, { passive: false })
  return () => view.removeEventListener(type, listener)
}
