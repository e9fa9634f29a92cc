/** The calendar's options sheet in the dark theme. */
export const calendarOptionsDarkColors = {
  text: '#ffffff',
  mutedText: '#B0B0B0',
  mutedIcon: '#9A9AA0',
  surface: '#303034',
  selectedSurface: '#34445C',
  cardBorder: '#45454B',
  track: '#1B1B1D',
  segment: '#45454B',
  segmentBorder: '#56565D',
  filterBorder: '#56565D',
}
