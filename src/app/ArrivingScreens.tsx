import { type ReactNode, useSyncExternalStore } from 'react'
import { View } from 'react-native'
import { useStanding } from '@/components/useStanding'
import { HOLD_PRESSES } from '@/platform/presses'
import { navigation, screenOnTop } from '@/utils/navigation'

const followScreens = (listener: () => void) => navigation.addListener('state', listener)

/**
 * Lets no press begin while another screen comes under the finger: the second tap of "back" would
 * leave that one as well.
 */
export function ArrivingScreens({ children }: { children: ReactNode }) {
  const stands = useStanding(true, useSyncExternalStore(followScreens, screenOnTop))
  return (
    <View style={FILL} {...(stands ? undefined : HOLD_PRESSES)}>
      {children}
    </View>
  )
}

const FILL = { flex: 1 }
