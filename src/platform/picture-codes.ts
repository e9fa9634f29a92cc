import { nativeModule } from './native-module'
import type { CodeKind, SeenCode } from './seen-code'

interface PictureCodes {
  /** All codes of the kinds that the app knows. */
  read(address: string): Promise<SeenCode[]>
}

const reader = nativeModule<PictureCodes>('PictureCodes')

/** All codes in a picture; those that hold no text are left out. */
export async function findCodes(path: string, kinds: readonly CodeKind[]): Promise<SeenCode[]> {
  if (!reader) throw new Error('this build reads no codes in pictures')
  const codes = await reader.read(path)
  return codes.filter(({ format }) => kinds.some((kind) => kind === format))
}
