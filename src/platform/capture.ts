import { ImageManipulator, SaveFormat } from 'expo-image-manipulator'
import type { View } from 'react-native'
import { captureRef } from 'react-native-view-shot'
import { files } from './files'
import { pictureInFile } from './picture-source'

export interface CaptureOptions {
  /** Of the JPEG, 0 to 1. */
  quality: number
  /** The picture gets smaller until it has no more pixels. */
  mostPixels?: number
}

/** A smaller picture in the place of one with too many pixels. */
async function shrink(path: string, quality: number, mostPixels: number): Promise<string> {
  const whole = await ImageManipulator.manipulate(await pictureInFile(path)).renderAsync()
  try {
    const scale = Math.sqrt(mostPixels / (whole.width * whole.height))
    if (scale >= 1) return path
    const width = Math.floor(whole.width * scale)
    const smaller = await ImageManipulator.manipulate(whole).resize({ width }).renderAsync()
    const { uri } = await smaller.saveAsync({ format: SaveFormat.JPEG, compress: quality })
    await files.remove(path)
    return uri
  } finally {
    whole.release()
  }
}

/** Makes a JPEG of what the view shows, and answers the path of the temporary file. */
export async function captureView(
  view: View,
  { quality, mostPixels }: CaptureOptions,
): Promise<string> {
  const path = await captureRef(view, { format: 'jpg', quality, useRenderInContext: true })
  return mostPixels ? shrink(path, quality, mostPixels) : path
}
