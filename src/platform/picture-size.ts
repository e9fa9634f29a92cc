import { ImageManipulator, SaveFormat } from 'expo-image-manipulator'

const JPEG_QUALITY = 0.8

/**
 * Makes a smaller JPEG of a picture and answers its file, which is the caller's to remove. Without a
 * height the picture keeps its proportions.
 */
export async function reduce(path: string, width: number, height?: number): Promise<string> {
  const drawing = ImageManipulator.manipulate(path).resize({ width, height })
  const picture = await drawing.renderAsync()
  const saved = await picture.saveAsync({ format: SaveFormat.JPEG, compress: JPEG_QUALITY })
  return saved.uri
}
