import { device } from './device'

/** The platform's own font by name, where it must win over the user's. */
export const PLATFORM_FAMILY = device.os === 'android' ? 'sans-serif' : 'System'

/** How text styles name a family. */
export const styleFamily = (family: string): string => family

/** Faces of the posters, whatever font the user has chosen. Android has one serif for them all. */
export const POSTER_FACES =
  device.os === 'ios'
    ? {
        quote: 'Songti SC',
        songti: 'STSongti-SC-Regular',
        songtiBold: 'STSongti-SC-Bold',
        kaiti: 'STKaiti',
      }
    : { quote: 'serif', songti: 'serif', songtiBold: 'serif', kaiti: 'serif' }
