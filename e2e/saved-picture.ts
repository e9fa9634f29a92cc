import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'

export interface SavedPicture {
  /** Of its file. */
  name: string
  width: number
  height: number
}

/** Saves the card that the Share screen shows. */
export async function savePicture(app: Page): Promise<SavedPicture> {
  await app.getByTestId('share-export').click()
  const downloading = app.waitForEvent('download')
  await app.getByTestId('share-onSave').click()
  const download = await downloading
  const jpeg = await readFile(await download.path())
  // Until then it takes no other order.
  await app.getByTestId('loading-overlay').waitFor({ state: 'detached' })
  // A JPEG tells its size behind the mark of its first frame.
  const frame = jpeg.indexOf('ffc0', 'hex')
  return {
    name: download.suggestedFilename(),
    width: jpeg.readUInt16BE(frame + 7),
    height: jpeg.readUInt16BE(frame + 5),
  }
}
