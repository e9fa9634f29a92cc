/*
 * Hands files and HTML pages to the user of a browser. A file becomes a download under the last
 * part of its path; a page is loaded into an unseen frame and printed from there. True tells that
 * the download or the print was asked for, not what the user did with it.
 */
import type { FileKind } from './hand-over-file'
import { startDownload } from './start-download.web'

export async function handOverFile(path: string, { mimeType }: FileKind): Promise<boolean> {
  await startDownload(path, path.slice(path.lastIndexOf('/') + 1), mimeType)
  return true
}

const FRAME_ID = 'printed-page'

export async function handOverPdf(html: string): Promise<boolean> {
  // Some browsers go on reading the page after they have answered, so it stays until the next one.
  document.getElementById(FRAME_ID)?.remove()
  const frame = document.createElement('iframe')
  frame.id = FRAME_ID
  // Without `allow-scripts`, scripts in the page do not run. `allow-same-origin` lets this code
  // call `print` on the frame's window, and `allow-modals` lets the dialog open.
  frame.setAttribute('sandbox', 'allow-same-origin allow-modals')
  frame.setAttribute('aria-hidden', 'true')
  frame.tabIndex = -1
  frame.style.cssText = 'position: fixed; width: 0; height: 0; border: 0; visibility: hidden'
  // The handler is set before the frame gets its content and joins the document, so the load
  // cannot pass unheard.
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
