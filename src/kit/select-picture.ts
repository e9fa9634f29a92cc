import { t } from '@/i18n/i18n'

import { failureText } from '@/i18n/known-reason'
import { device } from '@/platform/device'
import { openAppSettings } from '@/platform/links'
import { allowPhotos, encodePhoto, pickPhotos } from '@/platform/photos'
import type { PickedImage } from '@/platform/picked-image'
import { Alert, PermissionDialog } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import { askForCrop } from './crop/crop-dialog'

const MOST_PICTURES = 6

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
  if (photos.length < chosen.length) showMsg(t('picture_too_many', { count: MOST_PICTURES }))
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
  if (pictures.length < photos.length) showMsg(t('picture_unreadable'))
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
    if (!isExplained(error)) showMsg(failureText(error, '图片选取失败'))
    return []
  }
}

const NO_ACCESS = '无法访问'

/** Whether the camera may be used; `request` is the camera's own question to the system. */
export async function ensureCameraPermission(request: () => Promise<boolean>): Promise<boolean> {
  if (device.os !== 'android') return request()
  if (!(await PermissionDialog.show('camera'))) return false
  const granted = await request()
  if (!granted) {
    Alert.show({
      title: NO_ACCESS,
      message: t('permission_camera_settings'),
      onConfirm: () => void openAppSettings(),
    })
  }
  return granted
}
