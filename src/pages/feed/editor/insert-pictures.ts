/*
 * Takes picked pictures through the upload and into the editor's page as a single piece of HTML.
 * The results are split by whether they carry an image: failures are told in one message, and the
 * others go out in one `insert`.
 */
import { pickPictures } from '@/kit/select-picture'
import type { UploadResult } from '@/services/storage'
import { uploadFailure, uploadingPictures, uploadPictures } from '@/services/upload-pictures'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { getFeedThumbImage } from '@/utils/images'
import { escapeHtml } from '@/utils/text'
import { showMsg, whileLoading } from '@/utils/toast'
import { command } from './useFormats'

/**
 * Both values stand inside quoted attributes, where a bare quote would end the attribute early.
 */
const pictureHtml = ({ image, did }: UploadResult): string =>
  `<img src="${escapeHtml(getFeedThumbImage(image))}" alt="${escapeHtml(did)}">`

/** Puts pictures from the photo library at the cursor; those that fail are left out. */
export async function insertPictures(): Promise<void> {
  const pictures = await pickPictures()
  if (pictures.length === 0) return
  const { uid } = store.get(userInfoAtom)
  const results = await whileLoading(
    () => uploadPictures(uid, pictures),
    uploadingPictures(pictures.length),
  )
  // With 3 pictures and one result without an image, 2 are inserted and 1 is told as failed.
  const uploaded = results.filter(({ image }) => image)
  const failed = pictures.length - uploaded.length
  if (failed > 0) showMsg(uploadFailure(results, failed))
  if (uploaded.length > 0) command('insert', uploaded.map(pictureHtml).join(''))
}
