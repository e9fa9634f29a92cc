import { type ReactNode, useSyncExternalStore } from 'react'
import { type FocusTarget, giveFocus, leaveFocus } from '@/platform/focus'
import { Listeners } from './listeners'

interface Layer {
  id: string
  /** False while it is closing: it is still seen, but what lies below is in use again. */
  open: boolean
  content: ReactNode
}

interface OpenLayer extends Layer {
  /** Where the focus was before it opened. */
  origin: FocusTarget
}

let layers: readonly OpenLayer[] = []
const listeners = new Listeners()

function change(next: readonly OpenLayer[]): void {
  layers = next
  listeners.tell()
}

/** The focus returns to where it was, unless a later layer has it: that one returns it then. */
function returnFocus(layer: OpenLayer): void {
  const above = layers.slice(layers.indexOf(layer) + 1).find(({ open }) => open)
  if (above) above.origin = layer.origin
  else giveFocus(layer.origin)
}

/** Shows a layer or renews its content. What opens, or opens again, comes to the top. */
export function putLayer(layer: Layer): void {
  const present = layers.find(({ id }) => id === layer.id)
  if (layer.open && !present?.open) {
    const others = layers.filter((other) => other !== present)
    change([...others, { ...layer, origin: leaveFocus() }])
    return
  }
  if (!present) return
  if (present.open && !layer.open) returnFocus(present)
  change(layers.map((other) => (other === present ? { ...present, ...layer } : other)))
}

export function removeLayer(id: string): void {
  const layer = layers.find((other) => other.id === id)
  // React is in the middle of its work, at whose end it puts the focus back to where that was before.
  queueMicrotask(() => {
    // Its owner may be shown again by now.
    if (!layer || !layers.includes(layer)) return
    if (layer.open) returnFocus(layer)
    change(layers.filter((other) => other !== layer))
  })
}

/** All layers, the lowest first. */
export const useLayers = (): readonly Layer[] =>
  useSyncExternalStore(listeners.subscribe, () => layers)
