import type { Reading } from './code-thread.web'

/** Reads one picture after the other, apart from the page. */
export class CodeReader {
  private readonly thread = new Worker(new URL('./code-thread', window.location.href))

  private broken = false

  constructor() {
    // Without a connection it may not even load, before there is anything to read.
    this.thread.onerror = () => {
      this.broken = true
    }
  }

  read(picture: ImageBitmap, lengths: Reading['lengths']): Promise<string | null> {
    return new Promise((resolve, reject) => {
      const fail = () => reject(new Error('the code could not be read'))
      if (this.broken) return fail()
      this.thread.onmessage = ({ data }: MessageEvent<string | null>) => resolve(data)
      this.thread.onerror = fail
      this.thread.postMessage({ picture, lengths } satisfies Reading, [picture])
    })
  }

  end(): void {
    this.thread.terminate()
  }
}
