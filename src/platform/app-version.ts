import { nativeApplicationVersion } from 'expo-application'

/** The installed version, such as "1.2.0"; null when the system does not tell. */
export const appVersion = (): string | null => nativeApplicationVersion
