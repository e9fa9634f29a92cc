/** The colours of the index card. */
export const INDEX_PAPER = {
  canvas: '#C9C7C8',
  paper: 'linear-gradient(#E7E4DF, #E0DDD7)',
  ink: '#090A0C',
  muted: '#353840',
  faint: '#666A72',
  accent: '#062563',
  shadow: 'rgba(23,32,51,0.34)',
}
