import { Dimensions, Platform } from 'react-native'

const { width, height } = Dimensions.get('window')

const tabletWidth = Platform.OS === 'ios' && Platform.isPad ? 700 : Number.POSITIVE_INFINITY

/** What the app runs on, read once at start. */
export const device = {
  os: Platform.OS as 'ios' | 'android' | 'web',
  /** Only iOS reports a tablet; Android tablets, and a tablet's narrow window, lay out as phones. */
  isPad: width >= tabletWidth,
  /** Windows from this width on have a tablet's letters. */
  tabletWidth,
  windowWidth: width,
  windowHeight: height,
  /** The app is no wider than this, whatever the window. */
  maxWidth: Number.POSITIVE_INFINITY,
  /** Address of the page's own server; phones have none. */
  origin: '',
}
