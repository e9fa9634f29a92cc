import { createContext, useContext, useEffect, useState } from 'react'

/** After it, a picture that has not come is done without. */
const PATIENCE_MS = 10_000

/** Knows which pictures of a card are still on their way. */
export class AwaitedPictures {
  private readonly coming = new Set<object>()
  private readonly listeners = new Set<() => void>()

  /** Answers how to report that the picture has come or was given up. */
  readonly wait = (): (() => void) => {
    const picture = {}
    this.coming.add(picture)
    return () => {
      this.coming.delete(picture)
      for (const listener of this.listeners) listener()
    }
  }

  /** Resolves when none is on its way any more, or after 10 s in which none has come. */
  readonly settled = (): Promise<void> =>
    new Promise((resolve) => {
      let timer: ReturnType<typeof setTimeout>
      const end = () => {
        clearTimeout(timer)
        this.listeners.delete(look)
        resolve()
      }
      const look = () => {
        clearTimeout(timer)
        // One that makes way for another leaves a moment without any.
        timer = this.coming.size > 0 ? setTimeout(end, PATIENCE_MS) : setTimeout(endIfNone)
      }
      const endIfNone = () => (this.coming.size > 0 ? look() : end())
      this.listeners.add(look)
      look()
    })
}

/** Stands around a card whose pictures somebody waits for. */
export const AwaitedPicturesContext = createContext<AwaitedPictures | null>(null)

export const useAwaitedPictures = (): AwaitedPictures => useState(() => new AwaitedPictures())[0]

/** Takes part in what a card waits for, as long as `isComing`. */
export function useComing(isComing: boolean): void {
  const pictures = useContext(AwaitedPicturesContext)
  useEffect(() => (isComing ? pictures?.wait() : undefined), [isComing, pictures])
}
