import { DOUBAN_IMAGE_HEADERS } from '@/constants/settings'
import { files } from '@/platform/files'
import { encodePhoto } from '@/platform/photos'
import type { PickedImage } from '@/platform/picked-image'
import { isDoubanImageUrl } from '@/utils/images'
import { extensionOf } from './covers'

const FOLDER = `${files.cache}covers/`
const PATIENCE_MS = 30_000
const QUALITY = 0.9

/** Fetches a catalogue's cover, so that it can be stored with the user's own pictures. */
export async function downloadCover(
  address: string,
  itemId: string,
  uid: string,
): Promise<PickedImage> {
  const stem = uid.slice(0, 10) + String(Date.now()).slice(-10)
  const filename = `${itemId}_${stem}.${extensionOf(address)}`
  const path = FOLDER + filename
  const stopper = new AbortController()
  const timer = setTimeout(() => stopper.abort(), PATIENCE_MS)
  try {
    const headers = isDoubanImageUrl(address) ? DOUBAN_IMAGE_HEADERS : undefined
    await files.download(address, path, { headers, signal: stopper.signal })
  } finally {
    clearTimeout(timer)
  }
  // Some sites answer with a page, and some pictures are not what their address says.
  const picture = await encodePhoto({ path, filename }, { quality: QUALITY })
  if (!picture) throw new Error('the catalogue gave no picture')
  if (picture.path !== path) await files.move(picture.path, path)
  return { ...picture, path }
}

/** Removes a downloaded cover that has been stored; other files are not ours. */
export function dropDownload(path: string): void {
  if (!path.startsWith(FOLDER)) return
  files.remove(path).catch((error: unknown) => console.warn('[cover]:', error))
}
