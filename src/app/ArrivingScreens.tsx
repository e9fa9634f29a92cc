import { type ReactNode, useSyncExternalStore } from 'react'
import { Standing } from '@/kit/Standing'
import { navigation, screenOnTop } from '@/utils/navigation'

const followScreens = (listener: () => void) => navigation.addListener('state', listener)

/**
 * Lets no press begin while another screen comes under the finger: the second tap of "back" would
 * leave that one as well.
 */
export function ArrivingScreens({ children }: { children: ReactNode }) {
  return (
    <Standing style={FILL} content={useSyncExternalStore(followScreens, screenOnTop)}>
      {children}
    </Standing>
  )
}

const FILL = { flex: 1 }
