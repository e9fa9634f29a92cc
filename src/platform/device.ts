import { Dimensions, Platform } from 'react-native'

const { width, height } = Dimensions.get('window')

/** What the app runs on, read once at start. */
export const device = {
  os: Platform.OS as 'ios' | 'android' | 'web',
  /** Only iOS reports a tablet; Android tablets lay out as phones. */
  isPad: Platform.OS === 'ios' && Platform.isPad,
  windowWidth: width,
  windowHeight: height,
  /** The app is no wider than this, whatever the window. */
  maxWidth: Number.POSITIVE_INFINITY,
  /** Address of the page's own server; phones have none. */
  origin: '',
}
