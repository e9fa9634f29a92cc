import { Camera } from 'expo-camera'
import type { CodeKind, SeenCode } from './seen-code'

/** All codes in a picture. */
export async function findCodes(path: string, kinds: readonly CodeKind[]): Promise<SeenCode[]> {
  const codes = await Camera.scanFromURLAsync(path, [...kinds])
  return codes.map(({ data, type }) => ({ text: data, format: type }))
}
