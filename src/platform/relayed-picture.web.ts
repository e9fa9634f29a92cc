import { PICTURE_PATIENCE_MS, takeTurn } from './relay-turns'

/** The browser has them: they need no connection. */
const kept = new Set<string>()

export const isFetched = (address: string): boolean => kept.has(address)

/** Gets a picture into the browser's cache when its turn has come; answers how to give it up. */
export function fetchRelayed(address: string, report: (isThere: boolean) => void): () => void {
  if (kept.has(address)) {
    report(true)
    return () => {}
  }
  const image = new Image()
  const drop = () => {
    // An element that nobody sees any more would go on loading.
    image.onload = null
    image.onerror = null
    image.src = ''
  }
  const begin = () => {
    image.onload = () => {
      kept.add(address)
      endTurn()
      report(true)
    }
    image.onerror = () => {
      endTurn()
      report(false)
    }
    image.src = address
  }
  const endTurn = takeTurn({
    isPicture: true,
    begin,
    patience: PICTURE_PATIENCE_MS,
    giveWay: drop,
  })
  return () => {
    drop()
    endTurn()
  }
}
