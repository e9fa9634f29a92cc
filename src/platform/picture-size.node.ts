import { files } from './files'

/** Tests have no picture engine: the copy is as large as the picture. */
export async function reduce(path: string, _width: number, _height?: number): Promise<string> {
  const copy = `${files.cache}reduced-${Math.random().toString(36).slice(2)}.jpg`
  await files.copy(path, copy)
  return copy
}
