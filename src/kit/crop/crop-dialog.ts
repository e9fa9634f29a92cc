import type { CropArea } from '@/platform/picked-image'
import { overlayHandle } from '@/utils/overlays'

export interface CropQuestion {
  path: string
  /** Width by height. */
  aspect: number
  answer: (area: CropArea | null) => void
}

export const CropDialog = overlayHandle<CropQuestion>()

/** Lets the user choose a part of a picture; null when it is left without one. */
export const askForCrop = (path: string, aspect: number): Promise<CropArea | null> =>
  new Promise((answer) => {
    if (!CropDialog.show({ path, aspect, answer })) answer(null)
  })
