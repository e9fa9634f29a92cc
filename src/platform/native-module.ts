import { NativeModules } from 'react-native'

/** One of the app's own native modules, or null on a device (or in a build) without it. */
export function nativeModule<T extends object>(name: string): T | null {
  return (NativeModules[name] as T | undefined) ?? null
}
