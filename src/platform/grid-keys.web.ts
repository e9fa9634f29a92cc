/** What the way through the page stops at; the others are reached from there by arrow keys. */
export const tabStop = (isStop: boolean): 0 | -1 => (isStop ? 0 : -1)

/** Lets arrow keys lead from control to control within a grid. */
export function moveInGrid(grid: unknown, columns: number): () => void {
  if (!(grid instanceof HTMLElement)) return () => {}
  const steps: Record<string, number> = {
    ArrowLeft: -1,
    ArrowRight: 1,
    ArrowUp: -columns,
    ArrowDown: columns,
  }
  const move = (event: KeyboardEvent) => {
    const { target, key, altKey, ctrlKey, metaKey } = event
    const step = steps[key]
    if (!step || altKey || ctrlKey || metaKey || !(target instanceof HTMLElement)) return
    const cells = [...grid.querySelectorAll<HTMLElement>('[tabindex]')]
    const next = cells[cells.indexOf(target) + step]
    if (!next) return
    // The page would scroll as well.
    event.preventDefault()
    next.focus()
  }
  grid.addEventListener('keydown', move)
  return () => grid.removeEventListener('keydown', move)
}
