import { t } from '@/i18n/i18n'
import { ownWords, type Words } from '@/i18n/own-words'
import { isExplained, SelectPictureWithPermission } from '@/kit/select-picture'
import type { PickedImage } from '@/platform/picked-image'
import { showMsg, whileLoading } from '@/utils/toast'

const MOST_BYTES = 10 * 1024 * 1024

/** Large photos take a moment to be read. */
const LOADING = { longest: 60_000 }

const TOO_LARGE: Words = {
  en: 'This picture is larger than 10 MB. Please choose a smaller one.',
  zh_cn: '这张图片超过 10 MB，请选择小一些的图片',
  zh_tw: '這張圖片超過 10 MB，請選擇小一些的圖片',
}

/** A picture from the photo library; null after the user left it or was told why there is none. */
export async function pickCover(): Promise<PickedImage | null> {
  const options = { mediaType: 'photo', compressImageQuality: 0.8 } as const
  try {
    const picture = await whileLoading(() => SelectPictureWithPermission(options), LOADING)
    // Better now than when the form is saved.
    if (picture.size > MOST_BYTES) {
      showMsg(ownWords(TOO_LARGE))
      return null
    }
    return picture
  } catch (error) {
    if (!isExplained(error)) {
      console.warn('[cover]:', error)
      showMsg(t('record_cover_select_failed'))
    }
    return null
  }
}
