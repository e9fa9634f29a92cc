import type { View } from 'react-native'
import { ToldFailure } from '@/i18n/known-reason'
import type { AwaitedPictures } from '@/kit/awaited-pictures'
import { type CaptureOptions, captureView } from '@/platform/capture'
import { TooLargeForPicture } from '@/platform/capture-scale'
import { store } from '@/state/store'
import { userSettingAtom } from '@/state/user-setting'
import { activateFont } from '@/utils/fonts/font-use'
import { Turns } from '@/utils/turns'

const turns = new Turns()

async function capture(view: View, pictures: AwaitedPictures, options: CaptureOptions) {
  await pictures.settled()
  const { fontFamily } = store.get(userSettingAtom)
  // Without it the card is drawn in another font, as on the screen.
  if (fontFamily) await activateFont(fontFamily).catch(() => false)
  return captureView(view, options).catch((error: unknown) => {
    throw error instanceof TooLargeForPicture ? new ToldFailure('share_too_large') : error
  })
}

/**
 * Makes a JPEG of a card once its pictures are there, and answers the path of the temporary file.
 * Captures take turns.
 */
export const captureCard = (
  view: View,
  pictures: AwaitedPictures,
  options: CaptureOptions,
): Promise<string> => turns.take(() => capture(view, pictures, options))
