import { nativeModule } from './native-module'

interface NmWidget {
  /** Keeps a text for the widgets under a key; they read it at the next reload. */
  sendMessageWithString(key: string, message: string): void
  reload(): void
  getFileContainer?(callback: (path: string) => void): void
}

/** The home-screen widgets; null where the device has none. */
export const NmWidget = nativeModule<NmWidget>('NmWidget')
