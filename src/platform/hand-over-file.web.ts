import { files } from './files'
import type { FileKind } from './hand-over-file'

/** Until the browser has surely begun to read it. */
const KEPT_MS = 60_000

export async function handOverFile(path: string, { mimeType }: FileKind): Promise<boolean> {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(new Blob([await files.readBytes(path)], { type: mimeType }))
  link.download = path.slice(path.lastIndexOf('/') + 1)
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), KEPT_MS)
  return true
}

const FRAME_ID = 'printed-page'

export async function handOverPdf(html: string): Promise<boolean> {
  // Some browsers go on reading the page after they have answered, so it stays until the next one.
  document.getElementById(FRAME_ID)?.remove()
  const frame = document.createElement('iframe')
  frame.id = FRAME_ID
  frame.setAttribute('sandbox', 'allow-same-origin allow-modals')
  frame.setAttribute('aria-hidden', 'true')
  frame.tabIndex = -1
  frame.style.cssText = 'position: fixed; width: 0; height: 0; border: 0; visibility: hidden'
  const loaded = new Promise((resolve) => {
    frame.onload = resolve
  })
  frame.srcdoc = html
  document.body.append(frame)
  await loaded
  const page = frame.contentWindow
  if (!page) return false
  page.focus()
  page.print()
  return true
}
