import { useEffect, useState } from 'react'
import type { WidgetConfig } from '@/state/statistics'
import { getWidgetBackgroundLook, type WidgetBackgroundLook } from './widget-look'
import { addressOf, knownAddress, widgetPictureName } from './widget-picture'

/** The background that the user chose for the widgets; the default one for a picture that is gone. */
export function useWidgetBackground(bg: WidgetConfig['bg']): WidgetBackgroundLook {
  const name = widgetPictureName(bg)
  const [found, setFound] = useState({ name: '', address: '' })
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
  return getWidgetBackgroundLook(bg, found.name === name ? found.address : knownAddress(name))
}
