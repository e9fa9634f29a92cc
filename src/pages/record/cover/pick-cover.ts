import { t } from '@/i18n/i18n'
import { tellFailure } from '@/i18n/tell-failure'
import { isExplained, SelectPictureWithPermission } from '@/kit/select-picture'
import type { PickedImage } from '@/platform/picked-image'
import { showMsg, whileLoading } from '@/utils/toast'

const MOST_BYTES = 10 * 1024 * 1024

/** Large photos take a moment to be read. */
const LOADING = { longest: 60_000 }

/** A picture from the photo library; null after the user left it or was told why there is none. */
export async function pickCover(): Promise<PickedImage | null> {
  const options = { mediaType: 'photo', compressImageQuality: 0.8 } as const
  try {
    const picture = await whileLoading(() => SelectPictureWithPermission(options), LOADING)
    // Better now than when the form is saved.
    if (picture.size > MOST_BYTES) {
      showMsg(t('picture_too_large'))
      return null
    }
    return picture
  } catch (error) {
    if (!isExplained(error)) {
      tellFailure('cover', error, 'record_cover_select_failed')
    }
    return null
  }
}
