import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import type { Worker as Thread } from 'node:worker_threads'
import tesseract, { type Worker } from 'tesseract.js'
import type { TextBlock } from '@/types/recognition'
import { readablePicture } from './picture-file.js'
import { linesOf } from './printed-lines.js'
import { Refusal } from './refusal.js'
import { Turns } from './turns.js'

/** A full page takes 4 s, on a busy machine some more; noise would take minutes. */
const LONGEST_MS = 20_000

/** The engine keeps what it has once taken. */
const MOST_KEPT = 160_000_000

/** Chinese and English. */
const DATA = join(
  dirname(createRequire(import.meta.url).resolve('@tesseract.js-data/chi_sim/package.json')),
  '4.0.0_best_int',
)

/** In lines and paragraphs, or scattered as on a ticket. */
export type Layout = 'page' | 'scattered'

/** A thread that reads. */
class Engine {
  private thread?: Thread
  private readonly broken = new AbortController()
  private readonly worker: Promise<Worker>

  constructor() {
    // The package hands its thread out too late: what fails in it at the start would end the server.
    process.once('worker', (thread) => {
      this.thread = thread
      thread.on('error', (error) => {
        console.warn('[recognition]', error.message)
        this.broken.abort(error)
      })
    })
    this.worker = tesseract.createWorker('chi_sim', tesseract.OEM.LSTM_ONLY, {
      langPath: DATA,
      // Else it writes into the working folder.
      cacheMethod: 'none',
      // Else it throws where nobody can catch it. The reading itself fails as well.
      errorHandler: (reason) => console.warn('[recognition]', reason),
    })
  }

  private async recognize(picture: Buffer, layout: Layout): Promise<TextBlock[]> {
    const worker = await this.worker
    const { AUTO, SPARSE_TEXT } = tesseract.PSM
    await worker.setParameters({
      tessedit_pageseg_mode: layout === 'page' ? AUTO : SPARSE_TEXT,
      // What it guesses from the size of the letters makes it skip lines of large photos.
      user_defined_dpi: '300',
      debug_file: '/dev/null',
    })
    const { data } = await worker.recognize(picture, {}, { text: false, tsv: true })
    return linesOf(data.tsv ?? '')
  }

  /** Fails as soon as the signal says so, whatever the thread is doing. */
  read(picture: Buffer, layout: Layout, signal: AbortSignal): Promise<TextBlock[]> {
    const end = AbortSignal.any([signal, this.broken.signal])
    return new Promise((resolve, reject) => {
      end.addEventListener('abort', () => reject(end.reason), { once: true })
      this.recognize(picture, layout).then(resolve, reject)
    })
  }

  async stop(): Promise<void> {
    await this.thread?.terminate()
  }
}

/** Reads pictures, one at a time. It starts with the first. */
export class Reader {
  private readonly turns = new Turns()
  private readonly closing = new AbortController()
  private engine?: Engine

  /** The lines of text; the signal tells when nobody waits for them any more. */
  read(uid: string, bytes: Buffer, layout: Layout, signal: AbortSignal): Promise<TextBlock[]> {
    const photo = readablePicture(bytes)
    const needless = AbortSignal.any([signal, this.closing.signal])
    return this.turns.run(uid, needless, async () => {
      needless.throwIfAborted()
      this.engine ??= new Engine()
      try {
        const end = AbortSignal.any([needless, AbortSignal.timeout(LONGEST_MS)])
        const lines = await this.engine.read(photo.bytes, layout, end)
        if (photo.memory > MOST_KEPT) await this.stopEngine()
        return lines
      } catch {
        // Nobody knows what state it is in: the next picture gets a new one.
        await this.stopEngine()
        throw new Refusal(400, 'the picture cannot be read')
      }
    })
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
