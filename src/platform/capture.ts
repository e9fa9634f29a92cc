import type { View } from 'react-native'
import { captureRef } from 'react-native-view-shot'

export interface CaptureOptions {
  /** Of the JPEG, 0 to 1. */
  quality: number
  /** The picture gets smaller until it has no more pixels. */
  mostPixels?: number
}

/** Makes a JPEG of what the view shows, and answers the path of the temporary file. */
export const captureView = (view: View, { quality }: CaptureOptions): Promise<string> =>
  captureRef(view, { format: 'jpg', quality, useRenderInContext: true })
