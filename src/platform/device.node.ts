/** Tests lay out for a phone of 500 points, on which one layout unit is one point. */
export const device = {
  os: 'ios' as 'ios' | 'android' | 'web',
  isPad: false,
  tabletWidth: 700,
  windowWidth: 500,
  windowHeight: 1000,
  maxWidth: Number.POSITIVE_INFINITY,
  origin: '',
}
