import type { ReactNode } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { HOLD_PRESSES } from '@/platform/presses'
import { useStanding } from './useStanding'

interface Props {
  /** What there is to press; when it changes, the next tap may still be meant for what was there. */
  content: unknown
  style?: StyleProp<ViewStyle>
  children: ReactNode
}

/** Lets no press begin on what has only just come under the finger. */
export function Standing({ content, style, children }: Props) {
  const stands = useStanding(true, content)
  return (
    <View style={style} {...(stands ? undefined : HOLD_PRESSES)}>
      {children}
    </View>
  )
}
