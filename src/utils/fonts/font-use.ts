import { fontActivator, usesFontFiles } from '@/platform/fonts'
import { type DownloadableFont, getDownloadableFont } from './catalog'
import { isFontReady, lookForFonts, registerFont, regularFile } from './font-files'

/** The font behind a family that comes as a file on this device. */
export const fileFontOf = (family: string): DownloadableFont | undefined =>
  usesFontFiles ? getDownloadableFont(family) : undefined

/** Whether the system can draw text with the family now. */
export async function isFontAvailable(family: string): Promise<boolean> {
  if (!family || !fontActivator) return true
  return fontActivator.isFontAvailable(family).catch(() => false)
}

/** Makes a family of the system usable; false where there is nothing to be done for it. */
export async function activateFont(family: string): Promise<unknown> {
  return family && fontActivator ? fontActivator.activate(family) : false
}

/** Makes the chosen family usable again after a start. Fetches nothing from the app's own site. */
export async function restoreFont(family: string): Promise<void> {
  const row = fileFontOf(family)
  if (row) await lookForFonts()
  await (row && isFontReady(row) ? registerFont(row) : activateFont(family))
}

/** Where the file of a family lies, for pages that do not share the app's fonts; none for one of the system. */
export function fontFile(family: string): string | null {
  const row = fileFontOf(family)
  return row && isFontReady(row) ? regularFile(row) : null
}
