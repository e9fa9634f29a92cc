import { Image } from 'expo-image'
import { ImageManipulator, SaveFormat } from 'expo-image-manipulator'
import { files } from './files'
import { overHttps } from './over-https'
import { readPng } from './png'

/** The file of a picture that has been shown; null when its copy is gone. */
export async function localPicture(
  uri: string,
  _headers: Record<string, string> | undefined,
  _relay: string,
): Promise<string | null> {
  if (uri.startsWith('file://')) return uri
  const path = await Image.getCachePathAsync(overHttps(uri))
  return path && (path.startsWith('file://') ? path : `file://${path}`)
}

/** The left edge of a picture, drawn into a box of this size, as RGBA bytes. */
export async function readLeftEdge(
  picture: string,
  edgeOf: (width: number, height: number) => number,
  width: number,
  height: number,
): Promise<ArrayLike<number> | null> {
  const whole = await ImageManipulator.manipulate(picture).renderAsync()
  try {
    if (whole.width <= 0 || whole.height <= 0) return null
    const area = {
      originX: 0,
      originY: 0,
      width: Math.max(1, Math.floor(edgeOf(whole.width, whole.height))),
      height: whole.height,
    }
    const edge = await ImageManipulator.manipulate(whole)
      .crop(area)
      .resize({ width, height })
      .renderAsync()
    try {
      const { uri } = await edge.saveAsync({ format: SaveFormat.PNG })
      try {
        return readPng(await files.readBytes(uri))
      } finally {
        await files.remove(uri)
      }
    } finally {
      edge.release()
    }
  } finally {
    whole.release()
  }
}
