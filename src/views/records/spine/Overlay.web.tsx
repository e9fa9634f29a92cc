import { Asset } from 'expo-asset'
import type { CSSProperties } from 'react'
import type { OverlayProps } from './Overlay'

const WHOLE: CSSProperties = { position: 'absolute', inset: 0, pointerEvents: 'none' }

/** A plain element: every book has one, and the usual picture would measure itself each time. */
export function Overlay({ source, tintColor }: OverlayProps) {
  const picture = `url("${Asset.fromModule(source).uri}") 0 0 / 100% 100%`
  const look = tintColor ? { background: tintColor, mask: picture } : { background: picture }
  return <div style={{ ...WHOLE, ...look }} />
}
