import { isExplained, SelectPictureWithPermission } from '@/components/select-picture'
import { modifyAvatar } from '@/services/profile'
import { uploadPhoto } from '@/services/storage'
import { showMsg } from '@/utils/toast'
import { whileLoading } from '../while-loading'

/** A connection that stalls must not hold the app for longer. */
const UPLOADING = { text: '上传中', longest: 60_000 }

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
    const avatar = await whileLoading(async () => {
      const { image } = await uploadPhoto(uid, picture, 'avatar', '', false, true)
      return image && (await modifyAvatar(image)) ? image : null
    }, UPLOADING)
    tell(avatar !== null)
    return avatar
  } catch (error) {
    if (!isExplained(error)) {
      console.warn('[avatar]:', error instanceof Error ? error.message : 'failed')
      tell(false)
    }
    return null
  }
}
