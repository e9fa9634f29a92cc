import type { UnzipFile } from 'fflate'
import { files } from '@/platform/files'
import type { PickedFile } from '@/platform/picked-file'
import { createPauses } from '@/utils/timing'
import { LetterboxdImportError } from './errors'

const CSV_KINDS = ['watched', 'diary', 'ratings', 'reviews', 'watchlist'] as const
export type CsvKind = (typeof CSV_KINDS)[number]
export type LetterboxdCsvFiles = Partial<Record<CsvKind, string>>

/** Of a file, packed or not. Ten years of films are a few. */
const MOST_BYTES = 64 * 1024 * 1024
/** A packed byte can stand for a thousand. */
const PIECE = 1024

const NOT_ENTERED = /^(?:lists|likes|orphaned|deleted|__macosx.*|\..*|)$/

const invalid = () =>
  new LetterboxdImportError('only official letterboxd .zip export archives are supported')

const SIGNATURE = [0x50, 0x4b]
/** Where the list of an archive's files ends, which is the last thing in it. */
const END = [...SIGNATURE, 5, 6]
const LONGEST_END = 22 + 0xffff

function isWhole(archive: Uint8Array): boolean {
  const first = Math.max(0, archive.length - LONGEST_END)
  for (let at = archive.length - 22; at >= first; at--) {
    if (END.every((byte, i) => archive[at + i] === byte)) return true
  }
  return false
}

const kindOf = (name: string): CsvKind | undefined =>
  CSV_KINDS.find((kind) => name === `${kind}.csv`)

class Text {
  private readonly pieces: Uint8Array[] = []
  private size = 0
  isWhole = false

  add(piece: Uint8Array, final: boolean): void {
    this.size += piece.length
    // The archive itself may say anything about it.
    if (this.size > MOST_BYTES) throw invalid()
    this.pieces.push(piece)
    this.isWhole = final
  }

  read(): string {
    if (!this.isWhole) throw invalid()
    const whole = new Uint8Array(this.size)
    let at = 0
    for (const piece of this.pieces) {
      whole.set(piece, at)
      at += piece.length
    }
    return new TextDecoder().decode(whole)
  }
}

/** The five files that count. They lie at the top, or all in one folder; nothing is written anywhere. */
async function unpack(archive: Uint8Array): Promise<LetterboxdCsvFiles> {
  const { Unzip, UnzipInflate } = await import('fflate')
  const folders = new Map<string, Map<CsvKind, Text>>([['', new Map()]])

  const unzip = new Unzip((file: UnzipFile) => {
    const steps = file.name.toLowerCase().replaceAll('\\', '/').split('/')
    const [folder = '', name = ''] = steps.length > 1 ? steps : ['', ...steps]
    if (steps.length > 1 && NOT_ENTERED.test(folder)) return
    const texts = folders.get(folder) ?? new Map<CsvKind, Text>()
    folders.set(folder, texts)
    const kind = steps.length > 2 ? undefined : kindOf(name)
    // With two folders neither is the one around everything.
    if (!kind || (folder && folders.size > 2)) return
    const text = new Text()
    texts.set(kind, text)
    file.ondata = (error, piece, final) => {
      if (error) throw error
      text.add(piece, final)
    }
    file.start()
  })
  unzip.register(UnzipInflate)

  const pause = createPauses()
  for (let at = 0; at < archive.length; at += PIECE) {
    await pause()
    unzip.push(archive.subarray(at, at + PIECE), at + PIECE >= archive.length)
  }
  const [top = new Map<CsvKind, Text>(), ...others] = folders.values()
  const [only = top] = top.size === 0 && others.length === 1 ? others : []
  const found: LetterboxdCsvFiles = {}
  for (const [kind, text] of only) {
    await pause()
    found[kind] = text.read()
  }
  return found
}

export async function readLetterboxdFile({
  path,
  size,
}: Pick<PickedFile, 'path' | 'size'>): Promise<LetterboxdCsvFiles> {
  if ((size || ((await files.info(path))?.size ?? 0)) > MOST_BYTES) throw invalid()
  const archive = await files.readBytes(path)
  if (!SIGNATURE.every((byte, i) => archive[i] === byte) || !isWhole(archive)) throw invalid()
  const found = await unpack(archive).catch((error: unknown) => {
    // Whatever the unpacker dislikes, it is no archive of theirs.
    throw error instanceof LetterboxdImportError ? error : invalid()
  })
  if (Object.keys(found).length === 0) {
    throw new LetterboxdImportError('no supported letterboxd csv files found in zip archive')
  }
  return found
}
