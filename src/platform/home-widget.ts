import type { WidgetScene } from '@/types/widget-scene'
import { files } from './files'
import { homeScreen, type WidgetOccasion } from './home-screen'
import { kvStore } from './kv-store'

interface NmWidget {
  /** Keeps a text for the widgets under a key. */
  sendMessageWithString(key: string, message: string): Promise<void>
  /** Draws the widgets from the kept texts. */
  reload(): Promise<void>
}

/** The texts that were sent, by key. A widget may stand on the home screen before anything came. */
export type KeptTexts = Readonly<Record<string, string | undefined>>

/** The widgets read a missing background picture as "none" by this name. */
export const NO_PICTURE = 'unknown_nm_1212.png'

type Draw = (occasion: WidgetOccasion, texts: KeptTexts) => Promise<WidgetScene>

const PREFIX = 'home-widget:'

async function keptTexts(): Promise<KeptTexts> {
  const keys = (await kvStore.keys()).filter((key) => key.startsWith(PREFIX))
  const texts = keys.map(async (key) => [key.slice(PREFIX.length), await kvStore.get(key)])
  return Object.fromEntries(await Promise.all(texts))
}

let draw: Draw | undefined

/** From now on the widgets look like this; the system may ask at any time, also while no screen is open. */
export function drawWidgetsWith(drawing: Draw): void {
  draw = drawing
  homeScreen?.drawWith?.(async (occasion) => drawing(occasion, await keptTexts()))
}

async function drawAll(): Promise<void> {
  if (!draw) throw new Error('nobody draws the widgets')
  const drawing = draw
  const texts = await keptTexts()
  await homeScreen?.show((occasion) => drawing(occasion, texts))
}

let last: Promise<void> = Promise.resolve()
let waiting: Promise<void> | undefined

/** The home-screen widgets; null where the device has none. */
export const NmWidget: NmWidget | null = homeScreen && {
  sendMessageWithString: (key, message) => kvStore.set(PREFIX + key, message),
  reload() {
    // One at a time, or an older picture could come last.
    waiting ??= last.then(() => {
      waiting = undefined
      return drawAll()
    })
    last = waiting.catch(() => {})
    return waiting
  },
}

/** Where the widgets find their pictures, with "/" at its end; on iOS apart from the app's own files. */
export const widgetPictureFolder = async (): Promise<string> =>
  homeScreen?.folder || files.documents
