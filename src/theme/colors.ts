/** What a colour is for, in the light and in the dark theme. */
export const lightColors = {
  primary: '#000',
  brand: '#40618F',
  background: '#F5F5F5',
  pageBackground: '#ffffff',
  subBackground: '#F8F8F8',
  card: '#fff',
  text: '#15192d',
  subText: '#8e9093',
  border: '#eee',
  activeColor: '#131211',
  inactiveColor: '#A1A1A1',
  danger: '#D9534F',

  entryPanel: '#ffffff',
  entryInner: '#F6F7F9',
  entryLine: '#E9EBEF',
  entryOverlay: 'rgba(0,0,0,0.45)',
  /** Dark in both themes, so that it stands out from every page. */
  toast: 'rgba(32,34,40,0.94)',

  /** Brand-coloured text and icons, light enough on dark ground. */
  brandText: '#40618F',
  onBrand: '#ffffff',
  /** Small texts in the place of `subText` and `danger`, legible on every ground. */
  quietText: '#676a71',
  dangerText: '#bf3a36',

  shelfTop: '#BD9064',
  shelfFace: '#91633F',
  shelfBottom: '#624128',
  shelfGrain: '#382113',
  bookmarkTop: '#D65B48',
  bookmarkBottom: '#A83324',
}

export type ThemeColors = typeof lightColors

export const darkColors: ThemeColors = {
  primary: '#444',
  brand: '#40618F',
  background: '#121212',
  pageBackground: '#121212',
  subBackground: '#444',
  card: '#2C2C2C',
  text: '#fff',
  subText: '#B0B0B0',
  border: '#666',
  activeColor: '#eee',
  inactiveColor: '#999',
  danger: '#FF6B6B',

  entryPanel: '#252528',
  entryInner: '#303034',
  entryLine: '#3B3B40',
  entryOverlay: 'rgba(0,0,0,0.6)',
  toast: 'rgba(72,74,82,0.96)',

  brandText: '#9DB9E0',
  onBrand: '#ffffff',
  quietText: '#B0B0B0',
  dangerText: '#FF6B6B',

  shelfTop: '#956D4A',
  shelfFace: '#6E4C33',
  shelfBottom: '#442E20',
  shelfGrain: '#26180F',
  bookmarkTop: '#E46F5F',
  bookmarkBottom: '#BA4334',
}
