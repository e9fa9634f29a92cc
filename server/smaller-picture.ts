import { once } from 'node:events'
import { join } from 'node:path'
import { Worker } from 'node:worker_threads'

/** Node starts it as it is, whatever runs the server's own files. */
const THREAD = join(import.meta.dirname, 'smaller-picture-thread.mjs')

/** The picture with a shorter side of so many pixels, upright, as a PNG. The server goes on meanwhile. */
export async function smallerPicture(
  picture: Buffer,
  shorterSide: number,
  signal: AbortSignal,
): Promise<Buffer> {
  const thread = new Worker(THREAD, { workerData: { picture, shorterSide }, execArgv: [] })
  // It ends by itself within a second. Until then its memory is taken, also when nobody waits any more.
  const end = new Promise((resolve) => thread.on('error', resolve).on('exit', resolve))
  try {
    const [smaller] = await once(thread, 'message', { signal })
    return Buffer.from(smaller)
  } finally {
    await end
  }
}
