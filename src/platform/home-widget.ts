import { files } from './files'
import { nativeModule } from './native-module'

interface NmWidget {
  /** Keeps a text for the widgets under a key; they read it at the next reload. */
  sendMessageWithString(key: string, message: string): void
  reload(): void
  getFileContainer?(callback: (path: string) => void): void
}

/** The home-screen widgets; null where the device has none. */
export const NmWidget = nativeModule<NmWidget>('NmWidget')

/** Where the widgets find their pictures, with "/" at its end; on iOS apart from the app's own files. */
export const widgetPictureFolder = (): Promise<string> =>
  new Promise((resolve) => {
    if (!NmWidget?.getFileContainer) return resolve(files.documents)
    NmWidget.getFileContainer((path) => resolve(`${path.replace(/\/*$/, '')}/`))
  })
