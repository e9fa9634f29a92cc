import type { NativeStackNavigationOptions } from '@react-navigation/native-stack'
import { device } from '@/platform/device'
import { useAppSize } from '@/theme/useAppSize'

/** A window that is narrower than this one way or the other is that of a phone. */
const PHONE_WIDTH = 600

/** What the screens of a stack have in common. Phones stay upright, tablets turn as they are held. */
export function useStackOptions(): NativeStackNavigationOptions {
  const { width, height } = useAppSize()
  return {
    headerShown: false,
    orientation: Math.min(width, height) < PHONE_WIDTH ? 'portrait_up' : 'default',
    // Browsers would take the screens below out of the layout; see KeptScreen.
    ...(device.os === 'web' && { presentation: 'transparentModal' }),
  }
}
