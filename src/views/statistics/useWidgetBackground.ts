import { useEffect, useState } from 'react'
import { files } from '@/platform/files'
import { widgetPictureFolder } from '@/platform/home-widget'
import { pictureInFile } from '@/platform/picture-source'
import type { WidgetConfig } from '@/state/statistics'
import { getWidgetBackgroundLook, type WidgetBackgroundLook } from './widget-look'

/** The addresses of pictures that were shown before: the next panel has its picture at once. */
const addresses = new Map<string, string>()

/** Only the name of a stored path counts: an update of the app may have moved its folders. */
async function addressOf(name: string): Promise<string> {
  const known = addresses.get(name)
  if (known) return known
  const path = (await widgetPictureFolder()) + name
  if (!(await files.info(path))) return ''
  const address = await pictureInFile(path)
  addresses.set(name, address)
  return address
}

/** The background that the user chose for the widgets; the default one for a picture that is gone. */
export function useWidgetBackground(bg: WidgetConfig['bg']): WidgetBackgroundLook {
  const name = bg?.selected === 'image' ? (String(bg.data).split('/').at(-1) ?? '') : ''
  const [found, setFound] = useState(() => ({ name, address: addresses.get(name) ?? '' }))
  useEffect(() => {
    if (!name) return
    let wanted = true
    addressOf(name)
      .then((address) => wanted && setFound({ name, address }))
      .catch((error: unknown) => console.warn('[widget background]:', error))
    return () => {
      wanted = false
    }
  }, [name])
  return getWidgetBackgroundLook(bg, found.name === name ? found.address : '')
}
