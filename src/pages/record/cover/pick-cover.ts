import { t } from '@/i18n/i18n'
import { isExplained, SelectPictureWithPermission } from '@/kit/select-picture'
import type { PickedImage } from '@/platform/picked-image'
import { showLoading, showMsg } from '@/utils/toast'

const MOST_BYTES = 10 * 1024 * 1024

const LOADING_MS = 60_000

/** A picture from the photo library; null after the user left it or was told why there is none. */
export async function pickCover(): Promise<PickedImage | null> {
  // Large photos take a moment to be read.
  await showLoading(true, '', LOADING_MS)
  try {
    const picture = await SelectPictureWithPermission({
      mediaType: 'photo',
      compressImageQuality: 0.8,
    })
    // Better now than when the form is saved.
    if (picture.size > MOST_BYTES) {
      showMsg(t('picture_too_large'))
      return null
    }
    await showLoading(false)
    return picture
  } catch (error) {
    await showLoading(false)
    if (!isExplained(error)) {
      console.warn('[cover]:', error)
      showMsg(t('record_cover_select_failed'))
    }
    return null
  }
}
