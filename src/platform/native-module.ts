import { requireOptionalNativeModule } from 'expo'

/** A native module without a package, or null on a device (or in a build) without it. */
export const nativeModule = <T extends object>(name: string): T | null =>
  requireOptionalNativeModule<T>(name)
