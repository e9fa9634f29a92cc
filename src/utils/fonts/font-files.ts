import { DownloadRefusal } from '@/platform/download-refusal'
import { files } from '@/platform/files'
import { fontRegistrar } from '@/platform/fonts'
import type { DownloadableFont } from './catalog'
import { isFontData } from './font-data'

const FOLDER = `${files.documents}fonts/`

const MEGABYTE = 1024 * 1024
/** The largest that is offered has 16 of them. */
const LARGEST = 64 * MEGABYTE

const warn = (error: unknown) => console.warn('[font file]:', error)

const filesOf = (row: DownloadableFont): string[] => Object.values(row.files ?? {})

/** After it, browsers know which fonts they have. */
export async function lookForFonts(): Promise<void> {
  await files.list(FOLDER)
}

export function isFontFileReady(fileName: string): boolean {
  if (!fileName) return false
  try {
    return files.sizeNow(FOLDER + fileName) > MEGABYTE
  } catch {
    return false
  }
}

/** Whether the font needs no download; false for one of the system, which has no files. */
export function isFontReady(row: DownloadableFont): boolean {
  const names = filesOf(row)
  return names.length > 0 && names.every(isFontFileReady)
}

async function fetchFile(
  address: string,
  fileName: string,
  onProgress: (part: number) => void,
): Promise<void> {
  const stopper = new AbortController()
  try {
    await files.download(address, FOLDER + fileName, {
      signal: stopper.signal,
      onProgress: (written, total = 0) => {
        if (Math.max(written, total) > LARGEST) stopper.abort()
        else if (total > 0) onProgress(written / total)
      },
      check: (content) => {
        if (content.length <= MEGABYTE) throw new Error(`download_too_small:${fileName}`)
        if (!isFontData(content)) throw new Error(`download_no_font:${fileName}`)
      },
    })
  } catch (error) {
    if (error instanceof DownloadRefusal) {
      throw new Error(`download_failed:${fileName}:${error.status}`)
    }
    throw error
  }
}

/** Fetches the files that are missing, one after another. `onProgress` gets a share from 0 to 1. */
export async function downloadFont(
  row: DownloadableFont,
  baseUrl: string,
  onProgress?: (share: number) => void,
): Promise<void> {
  const missing = filesOf(row).filter((name) => !isFontFileReady(name))
  for (const [index, name] of missing.entries()) {
    await fetchFile(`${baseUrl}/${name}`, name, (part) =>
      onProgress?.((index + part) / missing.length),
    )
  }
}

export const regularFile = ({ files }: DownloadableFont): string => FOLDER + (files?.regular ?? '')

/** Lets text styles use the font under its family's name. */
export async function registerFont(row: DownloadableFont): Promise<void> {
  if (!fontRegistrar) throw new Error('font_registrar_unavailable')
  await fontRegistrar.registerFont(row.family, regularFile(row))
}

export async function removeFont(row: DownloadableFont): Promise<void> {
  await Promise.all(filesOf(row).map((name) => files.remove(FOLDER + name).catch(warn)))
}
