import { Camera } from 'expo-camera'
import type { CodeKind, SeenCode } from './seen-code'

/** Android names the kinds of codes that its camera sees, but numbers those in pictures. */
const KINDS: Record<string, CodeKind> = {
  32: 'ean13',
  64: 'ean8',
  256: 'qr',
  512: 'upc_a',
  1024: 'upc_e',
}

/** All codes in a picture; those that hold no text are left out. */
export async function findCodes(path: string, kinds: readonly CodeKind[]): Promise<SeenCode[]> {
  const codes = await Camera.scanFromURLAsync(path, [...kinds])
  return codes
    .filter(({ data }) => data)
    .map(({ data, type }) => ({ text: data, format: KINDS[type] ?? String(type) }))
}
