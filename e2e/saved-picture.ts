import { loadImage } from '@napi-rs/canvas'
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
  const { width, height } = await loadImage(await download.path())
  return { name: download.suggestedFilename(), width, height }
}
