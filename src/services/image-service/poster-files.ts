import { files } from '@/platform/files'
import { reduce } from '@/platform/picture-size'
import { bytesOfBase64, pictureKindOf } from '@/utils/picture-data'
import { lastPart } from '@/utils/text'
import { Turns } from '@/utils/turns'
import { ImageServiceError } from './models'
import { POSTER_FOLDER, type PosterScope, SMALL_POSTER_FOLDER, scopeIdOf } from './posters'
import { type DrawnImage, type DrawnImageDownload, downloadDrawnImage } from './request'

/** Enough for a quarter of a wide phone at three pixels to a point. */
const SMALL_WIDTH = 360

const smallPathOf = (path: string): string => SMALL_POSTER_FOLDER + lastPart(path)

/** One after the other: to make one takes a whole poster's room in the memory. */
const copies = new Turns()

/** A small copy of a poster, made when it is first shown; the poster itself where there can be none. */
export const smallPoster = (path: string): Promise<string> =>
  copies.take(async () => {
    const small = smallPathOf(path)
    try {
      if (!(await files.info(small))) await files.move(await reduce(path, SMALL_WIDTH), small)
      return small
    } catch (error) {
      console.warn('[small poster]:', error)
      return path
    }
  })

/** More than a poster and its copy take. */
const ROOM_BYTES = 16 * 1024 * 1024
const ROOM = `${files.cache}room-for-a-poster`

/** Holds the room for the next poster; fails on a full device, before anybody has to pay for it. */
export const holdRoom = (): Promise<void> => files.write(ROOM, new Uint8Array(ROOM_BYTES))

export const giveRoomBack = (): Promise<void> => deletePosterFile(ROOM)

const plain = (text: string): string => text.replace(/[^\w-]/g, '_')

function bytesOf(base64: string): Uint8Array<ArrayBuffer> {
  try {
    return bytesOfBase64(base64)
  } catch {
    throw new ImageServiceError('incompatible_response')
  }
}

interface ImageToSave extends Omit<DrawnImageDownload, 'url'> {
  uid: string
  scope: PosterScope
  image: DrawnImage
}

/** Keeps what a service has drawn and answers its path. What is no picture is not kept. */
export async function saveDrawnImage({
  uid,
  scope,
  image,
  ...download
}: ImageToSave): Promise<string> {
  const bytes = image.base64
    ? bytesOf(image.base64)
    : await downloadDrawnImage({ ...download, url: image.url })
  const kind = pictureKindOf(bytes)
  if (!kind) throw new ImageServiceError('incompatible_response')
  const name = [plain(uid) || 'anonymous', plain(scopeIdOf(scope)), Date.now()].join('-')
  const path = `${POSTER_FOLDER}${name}.${kind}`
  await giveRoomBack()
  await files.write(path, bytes)
  return path
}

/** Removes a poster, or the picture from which one was drawn. What fails is only a file too many. */
export async function deletePosterFile(path: string): Promise<void> {
  if (!path) return
  try {
    await files.remove(path)
    await files.remove(smallPathOf(path))
  } catch (error) {
    console.warn('[poster file]:', error)
  }
}
