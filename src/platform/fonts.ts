import { device } from './device'
import { nativeModule } from './native-module'

interface FontModule {
  activateFont?(family: string): Promise<void>
  registerFont?(family: string, path: string): Promise<void>
}

/** Makes an installed font family usable; rejects where the device cannot. */
export async function activateFont(family: string): Promise<void> {
  // Browsers draw every installed family as it is.
  if (device.os === 'web') return
  const activator = nativeModule<FontModule>('FontActivator')
  if (!activator?.activateFont) throw new Error('fonts cannot be activated here')
  await activator.activateFont(family)
}
