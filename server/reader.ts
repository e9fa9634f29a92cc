import type { TextBlock } from '@/types/recognition'
import { type Photo, readablePicture } from './picture-file.js'
import { isMostlyEnglish, isSmallPrint, withEnglish } from './printed-lines.js'
import { Engine, type Layout, type Print } from './reading-engine.js'
import { Refusal } from './refusal.js'
import { smallerPicture } from './smaller-picture.js'
import { UserTurns } from './turns.js'

/** A full page takes 4 s, on a busy machine some more; noise would take minutes. */
const LONGEST_MS = 20_000

/** The engine keeps what it has once taken. */
const MOST_KEPT = 160_000_000

/**
 * The shorter sides that pictures are read with, the next one where the print turns out to be small:
 * on a tablet, or a ticket photographed from afar. Large print is read wrongly when it has more pixels
 * than the engine has learnt with.
 */
const SIDES: Record<Layout, readonly number[]> = {
  page: [Number.POSITIVE_INFINITY],
  scattered: [840, 1680],
}

/** Reads pictures, one at a time. It starts with the first. */
export class Reader {
  private readonly turns = new UserTurns()
  private readonly closing = new AbortController()
  /** Only the last one is kept: each takes 100 MB and more, and starts within a second. */
  private engine?: Engine

  /**
   * The lines of text in a picture, which is fetched when its turn has come: many that wait would fill the
   * memory. The signal tells when nobody waits for them any more.
   */
  read(
    uid: string,
    picture: () => Buffer | Promise<Buffer>,
    layout: Layout,
    signal: AbortSignal,
  ): Promise<TextBlock[]> {
    const needless = AbortSignal.any([signal, this.closing.signal])
    return this.turns.run(uid, needless, async () => {
      needless.throwIfAborted()
      const photo = readablePicture(await picture())
      try {
        const end = AbortSignal.any([needless, AbortSignal.timeout(LONGEST_MS)])
        return await this.readPhoto(photo, layout, end)
      } catch {
        // Nobody knows what state it is in: the next picture gets a new one.
        await this.stopEngine()
        throw new Refusal(400, 'the picture cannot be read')
      }
    })
  }

  private async readPhoto(photo: Photo, layout: Layout, end: AbortSignal): Promise<TextBlock[]> {
    const readAs = async (picture: Buffer, print: Print) =>
      (await this.engineFor(print, end)).read(picture, layout, end)
    let picture = photo.bytes
    let lines: TextBlock[] = []
    for (const side of SIDES[layout]) {
      const isLarge = photo.shorterSide > side
      picture = isLarge ? await smallerPicture(photo.bytes, side, end) : photo.bytes
      lines = await readAs(picture, layout)
      if (!isLarge || !isSmallPrint(lines)) break
    }
    // Both languages at once would make the Chinese worse.
    const all = isMostlyEnglish(lines)
      ? withEnglish(lines, await readAs(picture, 'english'))
      : lines
    if (picture === photo.bytes && photo.memory > MOST_KEPT) await this.stopEngine()
    return all
  }

  private async engineFor(print: Print, end: AbortSignal): Promise<Engine> {
    if (this.engine?.print !== print) await this.stopEngine()
    // Nobody would stop one that starts after the server's end.
    end.throwIfAborted()
    this.engine ??= new Engine(print)
    return this.engine
  }

  private async stopEngine(): Promise<void> {
    const engine = this.engine
    this.engine = undefined
    await engine?.stop()
  }

  async close(): Promise<void> {
    this.closing.abort()
    await this.stopEngine()
  }
}
