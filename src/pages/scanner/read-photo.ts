import type { Size } from '@/kit/zoom/zoom'
import { files } from '@/platform/files'
import { readBase64 } from '@/platform/photos'
import type { PickedImage } from '@/platform/picked-image'
import { reduce } from '@/platform/picture-size'
import { getOCRText, recognizeMovieTicket } from '@/services/recognition'
import { uploadPhoto } from '@/services/storage'
import type { MovieTicketRecognition, TextBlock } from '@/types/recognition'

/** More pixels are read less surely, and travel longer. */
const SHORTER_SIDE = 1536

/** A photographed page with its lines, whose places are in pixels of `size`. */
export interface PageText {
  path: string
  size: Size
  blocks: readonly TextBlock[]
}

/** Null when no text was recognised. */
export async function readPage(
  { path, width, height }: PickedImage,
  signal: AbortSignal,
): Promise<PageText | null> {
  const scale = Math.min(1, SHORTER_SIDE / Math.min(width, height))
  const size = { width: Math.round(width * scale), height: Math.round(height * scale) }
  // The server reads no other format than this one for sure.
  const file = await reduce(path, size.width, size.height)
  const blocks = await getOCRText(await readBase64(file).finally(() => files.remove(file)), signal)
  return blocks.length > 0 ? { path, size, blocks } : null
}

/** Uploads a photographed ticket and reads it; without `prefillData` it was not recognised. */
export async function readTicket(
  uid: string,
  photo: PickedImage,
  signal: AbortSignal,
): Promise<{ prefillData: MovieTicketRecognition | null; ossUrl: string }> {
  const { image } = await uploadPhoto(uid, photo, 'ticket', { loading: false })
  if (!image) throw new Error('the ticket was not uploaded')
  return { prefillData: await recognizeMovieTicket(image, signal), ossUrl: image }
}
