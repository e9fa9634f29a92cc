import { File } from 'expo-file-system'
import { ImageManipulator, type ImageRef, SaveFormat } from 'expo-image-manipulator'
import * as Picker from 'expo-image-picker'
import { device } from './device'
import {
  type CropArea,
  cropPixels,
  isLossless,
  type Photo,
  type PhotoEncoding,
  type PickedImage,
  renamed,
} from './picked-image'

/** Asks for the photo library where the system wants that; `explain` may keep it from asking. */
export async function allowPhotos(explain: () => Promise<boolean>): Promise<boolean> {
  if (device.os !== 'android') return true
  if ((await Picker.getMediaLibraryPermissionsAsync()).granted) return true
  return (await explain()) && (await Picker.requestMediaLibraryPermissionsAsync()).granted
}

/** Opens the photo library. Nothing comes back when the user leaves it without a choice. */
export async function pickPhotos(limit: number): Promise<Photo[]> {
  const { assets } = await Picker.launchImageLibraryAsync({
    mediaTypes: 'images',
    allowsMultipleSelection: limit > 1,
    selectionLimit: limit,
  })
  return (assets ?? []).map(({ uri, fileName }) => ({
    path: uri,
    filename: fileName || uri.slice(uri.lastIndexOf('/') + 1),
  }))
}

/** A file in Base64. */
export const readBase64 = (path: string): Promise<string> => new File(path).base64()

/** Makes the picture to be used; null when the device cannot read the file. */
export async function encodePhoto(
  photo: Photo,
  { quality, crop, withData = false }: PhotoEncoding,
): Promise<PickedImage | null> {
  const picture = await ImageManipulator.manipulate(photo.path)
    .renderAsync()
    .catch(() => null)
  if (!picture) return null

  const lossless = isLossless(photo)
  const saved = lossless && !crop ? null : await save(picture, lossless, quality, crop)
  const { width, height } = saved ?? picture
  const path = saved?.uri ?? photo.path
  const file = new File(path)
  return {
    path,
    filename: saved ? renamed(photo, lossless ? 'png' : 'jpg') : photo.filename,
    size: file.size,
    width,
    height,
    ...(withData && { data: await file.base64() }),
  }
}

async function save(picture: ImageRef, lossless: boolean, compress: number, crop?: CropArea) {
  const part = crop
    ? await ImageManipulator.manipulate(picture).crop(cropPixels(picture, crop)).renderAsync()
    : picture
  return part.saveAsync({ format: lossless ? SaveFormat.PNG : SaveFormat.JPEG, compress })
}
