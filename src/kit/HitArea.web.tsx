import { View } from 'react-native'
import type { HitAreaProps } from './HitArea'

/** Browsers know no presses beside a control, so this lies around it, unseen, as a part of it. */
export function HitArea({ slop }: HitAreaProps) {
  if (!slop) return null
  const {
    top = 0,
    right = 0,
    bottom = 0,
    left = 0,
  } = typeof slop === 'number' ? { top: slop, right: slop, bottom: slop, left: slop } : slop
  return (
    <View
      style={{ position: 'absolute', top: -top, right: -right, bottom: -bottom, left: -left }}
    />
  )
}
