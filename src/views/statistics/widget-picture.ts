import { files } from '@/platform/files'
import { widgetPictureFolder } from '@/platform/home-widget'
import { reduce } from '@/platform/picture-size'
import { dropPictureAddress, pictureInFile } from '@/platform/picture-source'
import { type WidgetConfig, widgetConfigAtom } from '@/state/statistics'
import { store } from '@/state/store'
import { uuid } from '@/utils/id'
import { lastPart } from '@/utils/text'

/** Pixels of a background picture: as many as the home screen shows. */
export const WIDGET_PICTURE = { width: 1140, height: 435 }

const PREFIX = 'widget-background-'

/** The name of the picture's file; only that counts, as an update of the app may move its folders. */
export const widgetPictureName = (bg: WidgetConfig['bg']): string =>
  bg?.selected === 'image' ? lastPart(String(bg.data)) : ''

/** The addresses of pictures that were shown before: the next panel has its picture at once. */
const addresses = new Map<string, string>()

export const knownAddress = (name: string): string => addresses.get(name) ?? ''

export async function addressOf(name: string): Promise<string> {
  const known = addresses.get(name)
  if (known) return known
  const path = (await widgetPictureFolder()) + name
  if (!(await files.info(path))) return ''
  const address = await pictureInFile(path)
  addresses.set(name, address)
  return address
}

/**
 * Copies a picture to where the widgets find it and answers its path. Each has a name of its own, so
 * that the one in use stays until another is saved.
 */
export async function keepWidgetPicture(source: string): Promise<string> {
  const { width, height } = WIDGET_PICTURE
  const reduced = await reduce(source, width, height)
  const name = `${PREFIX}${uuid()}.jpg`
  const path = (await widgetPictureFolder()) + name
  try {
    await files.copy(reduced, path)
  } finally {
    await files.remove(reduced)
  }
  // Panels that change to it need not wait for it.
  await addressOf(name)
  return path.replace(/^file:\/\//, '')
}

/** Removes pictures that no look names any more, `former` among them. */
export async function clearWidgetPictures(former: string): Promise<void> {
  // A look that could not be stored leaves the older one for the next start.
  const looks = [store.get(widgetConfigAtom), await widgetConfigAtom.stored()]
  const used = looks.map(({ bg }) => widgetPictureName(bg))
  for (const { name, path } of await files.list(await widgetPictureFolder())) {
    if (used.includes(name) || !(name === former || name.startsWith(PREFIX))) continue
    await files.remove(path)
    dropPictureAddress(knownAddress(name))
    addresses.delete(name)
  }
}
