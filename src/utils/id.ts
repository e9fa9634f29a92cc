import { sha1 } from '@noble/hashes/legacy.js'
import { randomBytes } from '@/platform/random'

const ID_BYTES = 12

/** The first 24 hexadecimal characters of a UUID of that version, which is their 13th. */
function idOf(bytes: Uint8Array, version: 4 | 5): string {
  const own = bytes.slice(0, ID_BYTES)
  own[6] = (own[6] & 0x0f) | (version << 4)
  own[8] = (own[8] & 0x3f) | 0x80
  return Array.from(own, (byte) => byte.toString(16).padStart(2, '0')).join('')
}

/** The id of a new row: random. */
export const uuid = (): string => idOf(randomBytes(ID_BYTES), 4)

/** The id that a name always gets within a namespace, which is a whole UUID. */
export function nameId(namespace: string, name: string): string {
  const space = namespace.replaceAll('-', '').match(/../g) ?? []
  const text = new TextEncoder().encode(name)
  return idOf(sha1(Uint8Array.from([...space.map((hex) => Number.parseInt(hex, 16)), ...text])), 5)
}

/** Whether a row was made by an import. */
export const isNameId = (id: string): boolean => id[12] === '5'
