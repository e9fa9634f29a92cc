import type { TextBlock } from '@/types/recognition'
import { type Photo, readablePicture } from './picture-file.js'
import { isMostlyEnglish, withEnglish } from './printed-lines.js'
import { Engine, type Layout, type Print } from './reading-engine.js'
import { Refusal } from './refusal.js'
import { smallerPicture } from './smaller-picture.js'
import { Turns } from './turns.js'

/** A full page takes 4 s, on a busy machine some more; noise would take minutes. */
const LONGEST_MS = 20_000

/** The engine keeps what it has once taken. */
const MOST_KEPT = 160_000_000

/** Large print is read wrongly when it has more pixels than the engine has learnt with. */
const TICKET_SIDE = 840

/** Reads pictures, one at a time. It starts with the first. */
export class Reader {
  private readonly turns = new Turns()
  private readonly closing = new AbortController()
  private readonly engines = new Map<Print, Engine>()

  /** The lines of text; the signal tells when nobody waits for them any more. */
  read(uid: string, bytes: Buffer, layout: Layout, signal: AbortSignal): Promise<TextBlock[]> {
    const photo = readablePicture(bytes)
    const needless = AbortSignal.any([signal, this.closing.signal])
    return this.turns.run(uid, needless, async () => {
      needless.throwIfAborted()
      try {
        const end = AbortSignal.any([needless, AbortSignal.timeout(LONGEST_MS)])
        return await this.readPhoto(photo, layout, end)
      } catch {
        // Nobody knows what state it is in: the next picture gets a new one.
        await this.stopEngines()
        throw new Refusal(400, 'the picture cannot be read')
      }
    })
  }

  private async readPhoto(photo: Photo, layout: Layout, end: AbortSignal): Promise<TextBlock[]> {
    const isLarge = layout === 'scattered' && photo.shorterSide > TICKET_SIDE
    const picture = isLarge ? await smallerPicture(photo.bytes, TICKET_SIDE, end) : photo.bytes
    const lines = await this.engineFor(layout).read(picture, layout, end)
    // Both languages at once would make the Chinese worse.
    const all = isMostlyEnglish(lines)
      ? withEnglish(lines, await this.engineFor('english').read(picture, layout, end))
      : lines
    if (!isLarge && photo.memory > MOST_KEPT) await this.stopEngines()
    return all
  }

  private engineFor(print: Print): Engine {
    const engine = this.engines.get(print) ?? new Engine(print)
    this.engines.set(print, engine)
    return engine
  }

  private async stopEngines(): Promise<void> {
    const engines = [...this.engines.values()]
    this.engines.clear()
    await Promise.all(engines.map((engine) => engine.stop()))
  }

  async close(): Promise<void> {
    this.closing.abort()
    await this.stopEngines()
  }
}
