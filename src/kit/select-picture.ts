import { ownWords, type Words } from '@/i18n/own-words'
import { device } from '@/platform/device'
import { openAppSettings } from '@/platform/links'
import { allowPhotos, encodePhoto, pickPhotos } from '@/platform/photos'
import type { PickedImage } from '@/platform/picked-image'
import { Alert, PermissionDialog } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import { askForCrop } from './crop/crop-dialog'

const MOST_PICTURES = 6

const UNREADABLE: Words = {
  en: 'This picture cannot be read. Please choose a JPEG, PNG, WebP or GIF.',
  zh_cn: '无法读取这张图片，请选择 JPEG、PNG、WebP 或 GIF 格式',
  zh_tw: '無法讀取這張圖片，請選擇 JPEG、PNG、WebP 或 GIF 格式',
}

const TOO_MANY: Words = {
  en: `You can choose up to ${MOST_PICTURES} pictures`,
  zh_cn: `最多选择 ${MOST_PICTURES} 张图片`,
  zh_tw: `最多選擇 ${MOST_PICTURES} 張圖片`,
}

export interface PictureOptions {
  mediaType?: 'photo'
  /** Lets the user cut the picture to the proportion of `width` to `height`. */
  cropping?: boolean
  width?: number
  height?: number
  /** 0.8 by default. */
  compressImageQuality?: number
  includeBase64?: boolean
  /** Up to six pictures, none of them cropped. */
  multiple?: boolean
}

/** What a pick fails with. */
type PickFailure = 'canceled' | 'no granted' | 'unreadable'

const fail = (reason: PickFailure): never => {
  throw new Error(reason)
}

const EXPLAINED: readonly string[] = ['canceled', 'unreadable'] satisfies PickFailure[]

/** Whether the user knows why a pick failed: it was left, or a message has said so already. */
export const isExplained = (error: unknown): boolean =>
  error instanceof Error && EXPLAINED.includes(error.message)

export function SelectPictureWithPermission(
  options: PictureOptions & { multiple: true },
): Promise<PickedImage[]>
export function SelectPictureWithPermission(
  options?: PictureOptions & { multiple?: false },
): Promise<PickedImage>
/** Lets the user choose from the photo library. */
export async function SelectPictureWithPermission({
  cropping = false,
  width = 1,
  height = 1,
  compressImageQuality: quality = 0.8,
  includeBase64: withData = false,
  multiple = false,
}: PictureOptions = {}): Promise<PickedImage | PickedImage[]> {
  if (!(await allowPhotos(() => PermissionDialog.show('photos')))) fail('no granted')
  const chosen = await pickPhotos(multiple ? MOST_PICTURES : 1)
  const photos = chosen.slice(0, MOST_PICTURES)
  if (photos.length < chosen.length) showMsg(ownWords(TOO_MANY))
  const [first] = photos
  if (!first) return fail('canceled')

  const crop = cropping && !multiple ? await askForCrop(first.path, width / height) : undefined
  if (crop === null) return fail('canceled')

  const pictures: PickedImage[] = []
  // One after the other: large photos side by side take more memory than a phone has.
  for (const photo of photos) {
    const picture = await encodePhoto(photo, { quality, crop, withData })
    if (picture) pictures.push(picture)
  }
  if (pictures.length < photos.length) showMsg(ownWords(UNREADABLE))
  const [picture] = pictures
  if (!picture) return fail('unreadable')
  return multiple ? pictures : picture
}

/** Several pictures; none after the user left the library or was told why there are none. */
export async function pickPictures(): Promise<PickedImage[]> {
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

const NO_ACCESS = '无法访问'
const ALLOW_CAMERA: Words = {
  en: 'Allow Nomra to use the camera in the system settings. Open them now?',
  zh_cn: '请在系统设置中允许 Nomra 使用相机。现在去设置？',
  zh_tw: '請在系統設定中允許 Nomra 使用相機。現在前往設定？',
}

/** Whether the camera may be used; `request` is the camera's own question to the system. */
export async function ensureCameraPermission(request: () => Promise<boolean>): Promise<boolean> {
  if (device.os !== 'android') return request()
  if (!(await PermissionDialog.show('camera'))) return false
  const granted = await request()
  if (!granted) {
    Alert.show({
      title: NO_ACCESS,
      message: ownWords(ALLOW_CAMERA),
      onConfirm: () => void openAppSettings(),
    })
  }
  return granted
}
