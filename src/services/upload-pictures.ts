import { t } from '@/i18n/i18n'
import type { PickedImage } from '@/platform/picked-image'
import { updateLoading } from '@/utils/toast'
import { logFailure } from './exchange'
import { UPLOADING, type UploadResult, uploadPhoto } from './storage'

const progress = (current: number, total: number): string =>
  t('image_uploading_progress', { current, total })

/** The loading indicator around the upload of so many pictures. */
export const uploadingPictures = (total: number) =>
  total > 0 ? { ...UPLOADING, text: progress(1, total) } : UPLOADING

/** What the user reads when so many of the pictures are not there. */
export function uploadFailure(results: readonly UploadResult[], count: number): string {
  const reason = results.find((result) => result.reason)?.reason
  return reason ? t(reason) : t('image_upload_failed_count', { count })
}

/**
 * Uploads pictures of notes one after the other; the loading indicator says how far it is. Answers in
 * their order, with an empty address for each that was not uploaded.
 */
export async function uploadPictures(
  uid: string,
  pictures: readonly PickedImage[],
): Promise<UploadResult[]> {
  const results: UploadResult[] = pictures.map(() => ({ image: '', did: '' }))
  try {
    for (const [index, picture] of pictures.entries()) {
      updateLoading(progress(index + 1, pictures.length))
      results[index] = await uploadPhoto(uid, picture, 'feed', { loading: false, silent: true })
    }
  } catch (error) {
    // The storage cannot be reached, so the others would fail as well.
    logFailure('uploadPictures', error)
  }
  return results
}
