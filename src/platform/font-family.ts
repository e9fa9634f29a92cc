import { device } from './device'

/** The platform's own font by name, where it must win over the user's. */
export const PLATFORM_FAMILY = device.os === 'android' ? 'sans-serif' : 'System'

/** How text styles name a family. */
export const styleFamily = (family: string): string => family
