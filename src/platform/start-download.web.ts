import { files } from './files'

/** Until the browser has surely begun to read it. */
const KEPT_MS = 60_000

/** Gives the user the file as a download of that name. */
export async function startDownload(path: string, name: string, type: string): Promise<void> {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(new Blob([await files.readBytes(path)], { type }))
  link.download = name
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), KEPT_MS)
}
