import { DOUBAN_IMAGE_HEADERS } from '@/constants/settings'
import { files } from '@/platform/files'
import { isDoubanImageUrl } from '@/utils/images'
import { extensionOf } from './covers'

const FOLDER = `${files.cache}covers/`
const PATIENCE_MS = 30_000

/** Fetches a catalogue's cover, so that it can be stored with the user's own pictures. */
export async function downloadCover(address: string, itemId: string, uid: string): Promise<string> {
  const stem = uid.slice(0, 10) + String(Date.now()).slice(-10)
  const path = `${FOLDER}${itemId}_${stem}.${extensionOf(address)}`
  const stopper = new AbortController()
  const timer = setTimeout(() => stopper.abort(), PATIENCE_MS)
  try {
    const headers = isDoubanImageUrl(address) ? DOUBAN_IMAGE_HEADERS : undefined
    await files.download(address, path, { headers, signal: stopper.signal })
  } finally {
    clearTimeout(timer)
  }
  return path
}

/** Removes a downloaded cover that has been stored; other files are not ours. */
export function dropDownload(path: string): void {
  if (!path.startsWith(FOLDER)) return
  files.remove(path).catch((error: unknown) => console.warn('[cover]:', error))
}
