import { loadAsync } from 'expo-font'
import { device } from './device'
import { nativeModule } from './native-module'

/** Fonts that the system has, or fetches when it is asked for them. */
export interface FontActivator {
  /** Whether text can be drawn with the family now. */
  isFontAvailable(family: string): Promise<boolean>
  /** Settles when the family is usable, and rejects when it cannot be made so. */
  activate(family: string): Promise<unknown>
}

/** Fonts in files of the app. */
export interface FontRegistrar {
  /** Settles when styles that name the family draw with the font in the file. */
  registerFont(family: string, address: string): Promise<unknown>
}

/** Android's fonts are files that the app fetches; iOS fetches its own. */
export const usesFontFiles = device.os === 'android'

export const fontActivator = usesFontFiles ? null : nativeModule<FontActivator>('FontActivator')

/** A build without the app's own module draws bold text in the platform's font. */
export const fontRegistrar: FontRegistrar | null = usesFontFiles
  ? (nativeModule<FontRegistrar>('FontRegistrar') ?? { registerFont: loadAsync })
  : null

/** Whether the family may be offered; phones know, or fetch, all that are. */
export const mayHaveFont = (_family: string): boolean => true
