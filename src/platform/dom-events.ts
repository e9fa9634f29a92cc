/** Listens to what only a browser reports (mouse wheel, keys); phones report nothing here. */
export function onDomEvent<K extends keyof HTMLElementEventMap>(
  _view: unknown,
  _type: K,
  _listener: (event: HTMLElementEventMap[K]) => void,
): () => void {
  return () => {}
}
