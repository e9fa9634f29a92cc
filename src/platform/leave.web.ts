/** By Escape or to something outside; a press on what lies in the part leaves the focus where it is. */
export function onLeave(area: unknown, listener: () => void): () => void {
  if (!(area instanceof HTMLElement)) return () => {}
  const listening = new AbortController()
  const { signal } = listening
  const hold = (event: Event) => {
    if (event.target !== document.activeElement) event.preventDefault()
  }
  const takeKey = ({ key, isComposing }: KeyboardEvent) => {
    if (key === 'Escape' && !isComposing) listener()
  }
  const look = () => {
    // Another window takes the focus only for a while.
    if (!signal.aborted && !area.contains(document.activeElement)) listener()
  }
  area.addEventListener('mousedown', hold, { signal })
  area.addEventListener('keydown', takeKey, { signal })
  area.addEventListener('focusout', () => setTimeout(look), { signal })
  return () => listening.abort()
}
