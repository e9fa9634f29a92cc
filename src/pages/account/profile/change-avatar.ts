import { isExplained, SelectPictureWithPermission } from '@/components/select-picture'
import { modifyAvatar } from '@/services/profile'
import { UPLOAD_LOADING_MAX, uploadPhoto } from '@/services/storage'
import { showLoading, showMsg } from '@/utils/toast'
import { whileLoading } from '../while-loading'

const tell = (done: boolean): void => showMsg(done ? '设置成功' : '设置失败')

export async function chooseColor(value: string): Promise<void> {
  tell(await whileLoading(() => modifyAvatar(value)))
}

/** Lets the user choose and cut a picture. Answers its address once it is the avatar. */
export async function choosePicture(uid: string): Promise<string | null> {
  try {
    const picture = await SelectPictureWithPermission({
      mediaType: 'photo',
      cropping: true,
      width: 300,
      height: 300,
      compressImageQuality: 0.8,
    })
    await showLoading(true, '上传中', UPLOAD_LOADING_MAX)
    const { image } = await uploadPhoto(uid, picture, 'avatar', '', false, true)
    const done = image !== '' && (await modifyAvatar(image))
    tell(done)
    return done ? image : null
  } catch (error) {
    await showLoading(false)
    if (!isExplained(error)) {
      console.warn('[avatar]:', error instanceof Error ? error.message : 'failed')
      tell(false)
    }
    return null
  }
}
