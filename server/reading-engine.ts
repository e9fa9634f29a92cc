import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import type { Worker as Thread } from 'node:worker_threads'
import tesseract, { type Worker } from 'tesseract.js'
import type { TextBlock } from '@/types/recognition'
import { linesOf } from './printed-lines.js'

const { resolve } = createRequire(import.meta.url)

const dataOf = (language: string, size: string) => ({
  language,
  folder: join(dirname(resolve(`@tesseract.js-data/${language}/package.json`)), size),
})

/** What was learnt for each kind of print. Chinese data know English too, but less surely. */
const DATA = {
  page: dataOf('chi_sim', '4.0.0_best_int'),
  // Knows the letters of screens and of headings better, those of books less.
  scattered: dataOf('chi_sim', '4.0.0'),
  english: dataOf('eng', '4.0.0_best_int'),
}

export type Print = keyof typeof DATA

/** In lines and paragraphs, or scattered as on a ticket. */
export type Layout = 'page' | 'scattered'

/** A thread that reads. */
export class Engine {
  private thread?: Thread
  private readonly broken = new AbortController()
  private readonly worker: Promise<Worker>

  constructor(readonly print: Print) {
    // The package hands its thread out too late: what fails in it at the start would end the server.
    process.once('worker', (thread) => {
      this.thread = thread
      thread.on('error', (error) => {
        console.warn('[recognition]', error.message)
        this.broken.abort(error)
      })
    })
    const { language, folder } = DATA[print]
    this.worker = tesseract.createWorker(language, tesseract.OEM.LSTM_ONLY, {
      langPath: folder,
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
