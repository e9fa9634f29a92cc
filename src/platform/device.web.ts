const TABLET_WIDTH = 700
/** Nothing grows beyond this; wider windows show the app in the middle. */
const MAX_WINDOW_WIDTH = 1024

const width = Math.min(window.innerWidth, MAX_WINDOW_WIDTH)

export const device = {
  os: 'web' as 'ios' | 'android' | 'web',
  isPad: width >= TABLET_WIDTH,
  tabletWidth: TABLET_WIDTH,
  windowWidth: width,
  windowHeight: window.innerHeight,
  maxWidth: MAX_WINDOW_WIDTH,
  origin: window.location.origin,
}
