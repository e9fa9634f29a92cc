import { File } from 'expo-file-system'
import { printToFileAsync } from 'expo-print'
import { isAvailableAsync, shareAsync } from 'expo-sharing'

export interface FileKind {
  mimeType: string
  /** Apple's name of the same. */
  UTI: string
}

const PDF: FileKind = { mimeType: 'application/pdf', UTI: 'com.adobe.pdf' }

/** A4, in points. iOS takes the margins from here, Android those of the page. */
const PAPER = {
  width: 595,
  height: 842,
  margins: { top: 51, right: 45, bottom: 51, left: 45 },
}

/**
 * Gives the user the file: to another app on phones, as a download in browsers. Resolves when the
 * share sheet has closed; false where the device has none.
 */
export async function handOverFile(path: string, kind: FileKind): Promise<boolean> {
  if (!(await isAvailableAsync())) return false
  await shareAsync(new File(path).uri, kind)
  return true
}

/** The same with a page of HTML as a PDF. Browsers print it, which also saves it. */
export async function handOverPdf(html: string): Promise<boolean> {
  const { uri } = await printToFileAsync({ html, ...PAPER })
  return handOverFile(uri, PDF)
}
