import type { PressableProps } from 'react-native'

export interface HitAreaProps {
  slop: PressableProps['hitSlop']
}

/** Phones themselves count a press beside a control as one on it. */
export const HitArea = (_: HitAreaProps) => null
