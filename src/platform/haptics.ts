import * as Haptics from 'expo-haptics'

/** A light tap under the finger, where the device has one. */
export function tapLightly(): void {
  Haptics.impactAsync(Haptics.ImpactFeedbackStyle.Light).catch(() => {
    // Devices without a motor refuse; nobody misses it.
  })
}
