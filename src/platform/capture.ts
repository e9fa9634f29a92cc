import { PixelRatio, type View } from 'react-native'
import { captureRef } from 'react-native-view-shot'
import { type CaptureOptions, captureScale, checkScale } from './capture-scale'

export type { CaptureOptions }

const MOST_PIXELS = 32_000_000

/** Stands around what is captured, and can show it smaller. */
interface ShrinkingFrame {
  /** What it holds, in points. */
  size: () => { width: number; height: number }
  /** Draws it at this share of its size. */
  shrink: (share: number) => void
}

/** Until the phone has drawn a long card anew. */
const REDRAWN_MS = 300

const frames = new WeakMap<View, ShrinkingFrame>()

export const frameView = (view: View, frame: ShrinkingFrame): void => void frames.set(view, frame)

/** Makes a JPEG of what the view shows, and answers the path of the temporary file. */
export async function captureView(
  view: View,
  { quality, mostPixels = MOST_PIXELS }: CaptureOptions,
): Promise<string> {
  // A picture has the screen's own pixels. The package's sizes would crop it or blur it.
  const capture = () => captureRef(view, { format: 'jpg', quality, useRenderInContext: true })
  const frame = frames.get(view)
  if (!frame) return capture()
  const density = PixelRatio.get()
  const scale = captureScale(frame.size(), density, Math.min(mostPixels, MOST_PIXELS))
  checkScale(scale)
  if (scale === density) return capture()
  try {
    frame.shrink(scale / density)
    await new Promise((resolve) => setTimeout(resolve, REDRAWN_MS))
    return await capture()
  } finally {
    frame.shrink(1)
  }
}
