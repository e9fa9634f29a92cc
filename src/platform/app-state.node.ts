const listeners = new Set<(active: boolean) => void>()

export function onForegroundChange(listener: (active: boolean) => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** Tests send the app to the background and back. */
export const changeForeground = (active: boolean): void => {
  for (const listener of listeners) listener(active)
}
