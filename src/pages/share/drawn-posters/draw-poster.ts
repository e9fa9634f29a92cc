import { files } from '@/platform/files'
import type { ImageServiceConfig } from '@/services/image-service/models'
import {
  deletePosterFile,
  giveRoomBack,
  holdRoom,
  saveDrawnImage,
} from '@/services/image-service/poster-files'
import {
  changePostersState,
  type DrawnPoster,
  type PosterScope,
  withPoster,
} from '@/services/image-service/posters'
import { requestDrawnImage } from '@/services/image-service/request'

/** All that a poster is made from, as it was when the user asked for it. */
export interface PosterOrder {
  uid: string
  scope: PosterScope
  config: ImageServiceConfig
  styleId: string
  prompt: string
  fingerprint: string
  /** Makes the picture of the card; it has at most so many pixels. */
  capture: (mostPixels: number) => Promise<string>
}

/** Services turn larger pictures away. */
const MOST_PIXELS = 36_000_000
const MOST_BYTES = 8_000_000

async function captureBoard(capture: PosterOrder['capture']): Promise<string> {
  for (let pixels = MOST_PIXELS; ; pixels /= 2) {
    const path = await capture(pixels)
    const file = await files.info(path)
    if (!file || file.size <= MOST_BYTES) return path
    await deletePosterFile(path)
  }
}

/**
 * Has a poster drawn and keeps it with the others of its scope, whatever the screen shows by then. The
 * signal gives up the wait for the service, and nothing that it has answered. `kept` is false when only
 * the poster's file could be written.
 */
export async function drawPoster(
  order: PosterOrder,
  signal: AbortSignal,
): Promise<{ result: DrawnPoster; kept: boolean }> {
  const { uid, scope, config, styleId, prompt, fingerprint } = order
  const model = config.models[config.selectedModelId]
  const referenceUri = await captureBoard(order.capture)
  try {
    await holdRoom()
    const request = { ...model, modelId: config.selectedModelId, referenceUri, prompt, signal }
    const image = await requestDrawnImage(request)
    const uri = await saveDrawnImage({ ...model, uid, scope, image })
    const result = { uri, fingerprint, styleId, createdAt: Date.now() }
    try {
      await changePostersState(uid, scope, (state) => withPoster(state, scope, result))
      return { result, kept: true }
    } catch (error) {
      console.warn('[posters]:', error)
      return { result, kept: false }
    }
  } finally {
    await deletePosterFile(referenceUri)
    await giveRoomBack()
  }
}
