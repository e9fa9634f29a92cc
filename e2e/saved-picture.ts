import { createCanvas, loadImage } from '@napi-rs/canvas'
import type { Page } from '@playwright/test'

export interface SavedPicture {
  /** Of its file. */
  name: string
  width: number
  height: number
  /** The colour in the middle of its lower edge, as "red,green,blue". */
  foot: string
}

/** Saves the card that the Share screen shows. */
export async function savePicture(app: Page): Promise<SavedPicture> {
  await app.getByTestId('share-export').click()
  const downloading = app.waitForEvent('download')
  await app.getByTestId('share-onSave').click()
  const download = await downloading
  const picture = await loadImage(await download.path())
  const { width, height } = picture
  const edge = createCanvas(1, 1).getContext('2d')
  edge.drawImage(picture, Math.round(-width / 2), 1 - height)
  const foot = edge.getImageData(0, 0, 1, 1).data.slice(0, 3).join()
  return { name: download.suggestedFilename(), width, height, foot }
}
