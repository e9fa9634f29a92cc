import { t } from '@/i18n/i18n'
import { isExplained, SelectPictureWithPermission } from '@/kit/select-picture'
import type { PickedImage } from '@/platform/picked-image'
import { UPLOAD_LOADING_MAX, type UploadResult, uploadPhoto } from '@/services/storage'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { getFeedThumbImage } from '@/utils/images'
import { showLoading, showMsg, updateLoading } from '@/utils/toast'
import { escapeHtml } from '@/views/notes/draft-html'
import { command } from './useFormats'

async function pickPictures(): Promise<PickedImage[]> {
  try {
    return await SelectPictureWithPermission({
      mediaType: 'photo',
      compressImageQuality: 0.8,
      multiple: true,
    })
  } catch (error) {
    if (!isExplained(error)) showMsg('图片选取失败')
    return []
  }
}

async function uploadAll(pictures: readonly PickedImage[]): Promise<UploadResult[]> {
  const { uid } = store.get(userInfoAtom)
  const total = pictures.length
  const progress = (current: number) => t('image_uploading_progress', { current, total })
  const uploaded: UploadResult[] = []
  await showLoading(true, progress(1), UPLOAD_LOADING_MAX)
  try {
    for (const [index, picture] of pictures.entries()) {
      updateLoading(progress(index + 1))
      const result = await uploadPhoto(uid, picture, 'feed', '', false, true)
      if (result.image) uploaded.push(result)
    }
  } catch (error) {
    // The storage cannot be reached, so the others would fail as well.
    console.warn('[note pictures]:', error)
  }
  await showLoading(false)
  return uploaded
}

const pictureHtml = ({ image, did }: UploadResult): string =>
  `<img src="${escapeHtml(getFeedThumbImage(image))}" alt="${escapeHtml(did)}">`

/** Puts pictures from the photo library at the cursor; those that fail are left out. */
export async function insertPictures(): Promise<void> {
  const pictures = await pickPictures()
  if (pictures.length === 0) return
  const uploaded = await uploadAll(pictures)
  const failed = pictures.length - uploaded.length
  if (failed > 0) showMsg(t('image_upload_failed_count', { count: failed }))
  if (uploaded.length > 0) command('insert', uploaded.map(pictureHtml).join(''))
}
