import { failureText, ToldFailure } from '@/i18n/known-reason'
import { isExplained, SelectPictureWithPermission } from '@/kit/select-picture'
import { modifyAvatar } from '@/services/profile'
import { type PictureFile, UPLOADING, uploadPhoto } from '@/services/storage'
import { sleep } from '@/utils/timing'
import { showMsg, whileLoading } from '@/utils/toast'

/** A picture that takes longer is given up: it must not replace what is chosen after it. */
const PATIENCE_MS = 45_000
/** The new avatar has yet to be set then. */
const LOADING = { ...UPLOADING, longest: 60_000 }

async function upload(uid: string, picture: PictureFile): Promise<string> {
  const result = await Promise.race([
    uploadPhoto(uid, picture, 'avatar', { loading: false, silent: true }),
    sleep(PATIENCE_MS),
  ])
  if (result?.reason) throw new ToldFailure(result.reason)
  return result?.image ?? ''
}

const FAILED = '设置失败'

const tell = (done: boolean): void => showMsg(done ? '设置成功' : FAILED)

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
      const image = await upload(uid, picture)
      return image && (await modifyAvatar(image)) ? image : null
    }, LOADING)
    tell(avatar !== null)
    return avatar
  } catch (error) {
    if (!isExplained(error)) {
      console.warn('[avatar]:', error instanceof Error ? error.message : 'failed')
      showMsg(failureText(error, FAILED))
    }
    return null
  }
}
