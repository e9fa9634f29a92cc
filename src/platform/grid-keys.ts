/** Only browsers go through a page stop by stop; the keys of a phone reach everything by themselves. */
export const tabStop = (_isStop: boolean): undefined => undefined

export function moveInGrid(_grid: unknown, _columns: number): () => void {
  return () => {}
}
