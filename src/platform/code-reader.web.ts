import type { Found, Reading } from './code-thread.web'
import type { SeenCode } from './seen-code'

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

  /** All codes in a picture. */
  read(picture: ImageBitmap, kinds: Reading['kinds']): Promise<SeenCode[]> {
    return new Promise((resolve, reject) => {
      const fail = () => reject(new Error('the code could not be read'))
      if (this.broken) return fail()
      this.thread.onmessage = ({ data }: MessageEvent<Found>) => (data ? resolve(data) : fail())
      this.thread.onerror = fail
      this.thread.postMessage({ picture, kinds } satisfies Reading, [picture])
    })
  }

  end(): void {
    this.thread.terminate()
  }
}
