import type { Reading } from './code-thread.web'

/** Reads one picture after the other, apart from the page. */
export class CodeReader {
  private readonly thread = new Worker(new URL('./code-thread', window.location.href))

  read(picture: ImageBitmap, lengths: Reading['lengths']): Promise<string | null> {
    return new Promise((resolve, reject) => {
      this.thread.onmessage = ({ data }: MessageEvent<string | null>) => resolve(data)
      this.thread.onerror = () => reject(new Error('the code could not be read'))
      this.thread.postMessage({ picture, lengths } satisfies Reading, [picture])
    })
  }

  end(): void {
    this.thread.terminate()
  }
}
