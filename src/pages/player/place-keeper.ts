import type { Database } from '@/db/database'
import { keepPlay, readPlayBase, storePlay } from '@/db/play-place'
import { isSame } from '@/db/sync/merge-entries'
import { type Play, type PlayBase, playedAtom } from '@/state/played'
import { store } from '@/state/store'
import { Turns } from '@/utils/turns'

const KEEP_EVERY_MS = 5000

/** Whole seconds, as the drive and the record hold them. */
export const cursorOf = (seconds: number): string => String(Math.round(seconds))

/** Keeps how far a video of a record has been played, so that it can go on there. */
export class PlaceKeeper {
  private base: PlayBase | null = null
  private play: Play | null = null
  private keptAt = 0
  private readonly turns = new Turns()

  constructor(
    private readonly database: Database,
    private readonly itemId: string,
    private readonly video: Omit<Play, 'cursor'>,
  ) {
    this.after(async () => {
      this.base = await readPlayBase(database, itemId)
    })
  }

  /** The next place makes up for a failure. */
  private after(work: () => Promise<void>): void {
    this.turns.take(work).catch((error: unknown) => {
      console.warn('[place of a video]:', error)
    })
  }

  /** Told of every moment that is played; keeps one now and then. */
  note(seconds: number): void {
    const play = { ...this.video, cursor: cursorOf(seconds) }
    this.play = play
    if (Date.now() - this.keptAt < KEEP_EVERY_MS) return
    this.keptAt = Date.now()
    this.after(async () => {
      if (this.base) await keepPlay(this.itemId, play, this.base)
    })
  }

  /** Writes the last place to the record, unless it stands there already. */
  store(): void {
    const { itemId, base: before, play } = this
    if (before && play) store.set(playedAtom, { itemId, before, play })
    this.after(async () => {
      const { play, base } = this
      if (!play || !base || isSame(play, base.play)) return
      await storePlay(this.database, this.itemId, play, base)
      this.base = { ...base, play }
    })
  }
}
