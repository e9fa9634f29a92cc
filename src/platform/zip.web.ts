/*
 * Packs and unpacks zip archives in the page, with the whole archive in memory. Unpacking reads
 * the list at the archive's end, picks the wanted members, checks their protection and claimed
 * sizes, and only then unpacks and writes them one by one. Both ways run their bytes through
 * `inPieces`, which gives the page time in between. Sizes and sums from the list are mere claims
 * until `unpackMember` has compared them with the content.
 */
import { files } from './files'
import { ProtectedArchive } from './protected-archive'
import type { Zip } from './zip'

/** Loaded with the first archive: what several parts of the app share would load at its start. */
const loadPacker = () => import('fflate')

/** Small: a packed one may become a hundred times as much. */
const PIECE_BYTES = 32 * 1024
/** Then the page gets to draw. */
const LONGEST_STRETCH_MS = 8

async function inPieces(
  bytes: Uint8Array<ArrayBuffer>,
  work: (piece: Uint8Array<ArrayBuffer>, isLast: boolean) => void,
): Promise<void> {
  let began = Date.now()
  // Empty input still gives one call with an empty last piece, so that a packer or inflater learns
  // of its end. 70 KB come as 32, 32 and 6 KB, with the last one marked.
  for (let start = 0; start === 0 || start < bytes.length; start += PIECE_BYTES) {
    const end = start + PIECE_BYTES
    work(bytes.subarray(start, end), end >= bytes.length)
    if (Date.now() - began < LONGEST_STRETCH_MS) continue
    await new Promise((resolve) => setTimeout(resolve))
    began = Date.now()
  }
}

const CRC_TABLE = Uint32Array.from({ length: 256 }, (_, byte) => {
  let sum = byte
  for (let bit = 0; bit < 8; bit += 1) sum = (sum >>> 1) ^ (sum & 1 ? 0xedb88320 : 0)
  return sum
})

/**
 * Goes on from the sum of the pieces before, which is 0 at the start. The last `>>> 0` makes the
 * result unsigned, like the number read from the archive; without it a sum with its highest bit
 * set would never match.
 */
function addToCrc(crc: number, bytes: Uint8Array): number {
  let sum = ~crc
  for (const byte of bytes) sum = (sum >>> 8) ^ CRC_TABLE[(sum ^ byte) & 0xff]
  return ~sum >>> 0
}

interface Member {
  name: string
  isProtected: boolean
  method: number
  crc: number
  packedSize: number
  size: number
  /**
   * Where the member's own header begins, not its content.
   */
  offset: number
}

const END = 0x06054b50
const ENTRY = 0x02014b50
const LOCAL = 0x04034b50
const END_BYTES = 22
const LONGEST_COMMENT = 0xffff

/** The list at the end of an archive, which names its members. Damage ends it with an error. */
function membersOf(bytes: Uint8Array<ArrayBuffer>): Member[] {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  const first = Math.max(0, bytes.length - END_BYTES - LONGEST_COMMENT)
  let end = bytes.length - END_BYTES
  // Searched backwards, since a comment of unknown length may follow the record. With fewer than
  // 22 bytes `end` starts below 0 and the search fails at once.
  while (end >= first && view.getUint32(end, true) !== END) end -= 1
  if (end < first) throw new Error('this is no whole archive')
  const members: Member[] = []
  let at = view.getUint32(end + 16, true)
  for (let left = view.getUint16(end + 10, true); left > 0; left -= 1) {
    if (view.getUint32(at, true) !== ENTRY) throw new Error('the archive is damaged')
    const [nameBytes, extraBytes, commentBytes] = [28, 30, 32].map((place) =>
      view.getUint16(at + place, true),
    )
    members.push({
      name: new TextDecoder().decode(bytes.subarray(at + 46, at + 46 + nameBytes)),
      isProtected: (view.getUint16(at + 8, true) & 1) === 1,
      method: view.getUint16(at + 10, true),
      crc: view.getUint32(at + 16, true),
      packedSize: view.getUint32(at + 20, true),
      size: view.getUint32(at + 24, true),
      offset: view.getUint32(at + 42, true),
    })
    // Name, extra field and comment follow the 46 fixed bytes: an entry with a name of 8 bytes and
    // nothing else is 54 long.
    at += 46 + nameBytes + extraBytes + commentBytes
  }
  return members
}

function packedBytes(bytes: Uint8Array<ArrayBuffer>, { offset, packedSize }: Member) {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  if (view.getUint32(offset, true) !== LOCAL) throw new Error('the archive is damaged')
  // The lengths are read from this header, as its extra field may differ from the one in the list.
  // At offset 100, with 8 bytes of name and 4 extra, the content starts at 142.
  const start = offset + 30 + view.getUint16(offset + 26, true) + view.getUint16(offset + 28, true)
  return bytes.subarray(start, start + packedSize)
}

async function unpackMember(
  bytes: Uint8Array<ArrayBuffer>,
  member: Member,
): Promise<Uint8Array<ArrayBuffer>> {
  // `unpack` has already held the claimed sizes against its limit, so this reserves no more than
  // that.
  const content = new Uint8Array(member.size)
  let [length, crc] = [0, 0]
  const take = (piece: Uint8Array) => {
    // Ends a member that unpacks to more than it claimed before the surplus is stored.
    if (length + piece.length > content.length) throw new Error('the archive is damaged')
    content.set(piece, length)
    length += piece.length
    crc = addToCrc(crc, piece)
  }
  const packed = packedBytes(bytes, member)
  if (member.method === 0) await inPieces(packed, take)
  else if (member.method === 8) {
    const { Inflate } = await loadPacker()
    const inflate = new Inflate(take)
    await inPieces(packed, (piece, isLast) => inflate.push(piece, isLast))
  } else throw new Error(`the archive is packed in an unknown way: ${member.method}`)
  if (length !== member.size || crc !== member.crc) throw new Error('the archive is damaged')
  return content
}

/** Opens no protected archives. */
export const zip: Zip = {
  async pack(paths, target) {
    const parts: Uint8Array<ArrayBuffer>[] = []
    const { Zip: Packer, ZipDeflate } = await loadPacker()
    const packer = new Packer((error, part) => {
      if (error) throw error
      parts.push(new Uint8Array(part))
    })
    for (const path of paths) {
      // Named by the last part of its path, so two paths that end alike would give two members of
      // one name, which `unpack` refuses. The member has to be added to the packer before its
      // first piece is pushed.
      const member = new ZipDeflate(path.slice(path.lastIndexOf('/') + 1), { level: 1 })
      packer.add(member)
      const bytes = await files.readBytes(path)
      await inPieces(bytes, (piece, isLast) => member.push(piece, isLast))
    }
    // Adds the list of members as the last part, so the whole can be put together only after it.
    packer.end()
    const whole = new Uint8Array(parts.reduce((sum, part) => sum + part.length, 0))
    let length = 0
    for (const part of parts) {
      whole.set(part, length)
      length += part.length
    }
    await files.write(target, whole)
  },
  async unpack(path, names, folder, { most }) {
    const bytes = await files.readBytes(path)
    const all = membersOf(bytes)
    const members = names.map((name) => {
      const [member, second] = all.filter((each) => each.name === name)
      if (!member || second) throw new Error(`the archive has no one ${name}`)
      return member
    })
    if (members.some(({ isProtected }) => isProtected)) throw new ProtectedArchive()
    if (members.reduce((sum, { size }) => sum + size, 0) > most) {
      throw new Error('the archive is too large')
    }
    // One after another, and each is written only once its length and sum are right.
    for (const member of members) {
      await files.write(folder + member.name, await unpackMember(bytes, member))
    }
  },
}
