import { t } from '@/i18n/i18n'
import { failureText } from '@/i18n/known-reason'
import { isExplained, SelectPictureWithPermission } from '@/kit/select-picture'
import type { PickedImage } from '@/platform/picked-image'
import { UPLOADING, uploadPhoto } from '@/services/storage'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { showMsg, whileLoading } from '@/utils/toast'

function signedIn(): string {
  const { uid } = store.get(userInfoAtom)
  if (!uid) showMsg(t('login_only'))
  return uid
}

/** A picture from the photo library; null when there is none, which the user knows then. */
export async function pickTicketPhoto(): Promise<PickedImage | null> {
  if (!signedIn()) return null
  try {
    return await SelectPictureWithPermission({ mediaType: 'photo', compressImageQuality: 0.8 })
  } catch (error) {
    if (!isExplained(error)) showMsg(failureText(error, '图片选取失败'))
    return null
  }
}

/** Answers the photo's address; empty after a failure, which the user has been told. */
export async function uploadTicketPhoto(picture: PickedImage): Promise<string> {
  const uid = signedIn()
  if (!uid) return ''
  try {
    // From the first request on: what is typed while the ticket is being saved would not be in it.
    const upload = () => uploadPhoto(uid, picture, 'ticket', { loading: false })
    return (await whileLoading(upload, UPLOADING)).image
  } catch (error) {
    console.warn('[ticket photo]:', error)
    showMsg('图片上传失败，请稍后重试')
    return ''
  }
}
