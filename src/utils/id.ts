import { randomBytes } from '@/platform/random'

const ID_BYTES = 12

/** The id of a new row: the first 24 hexadecimal characters of a random UUID (version 4). */
export function uuid(): string {
  const bytes = randomBytes(ID_BYTES)
  bytes[6] = (bytes[6] & 0x0f) | 0x40
  bytes[8] = (bytes[8] & 0x3f) | 0x80
  return Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('')
}
