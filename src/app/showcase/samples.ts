/** A landscape of one colour, for want of photos. */
function landscape(hue: number, width: number, height: number): string {
  // Turns fractions of the picture into whole pixels, so one outline serves every format: at(0.5,
  // 0.6) in 900 by 1260 gives "450 756".
  const at = (x: number, y: number) => `${Math.round(x * width)} ${Math.round(y * height)}`
  const sun = `<circle cx="${width * 0.68}" cy="${height * 0.3}" r="${Math.min(width, height) * 0.11}" fill="hsl(${hue + 30} 90% 92%)"/>`
  const hills = [
    `<path d="M${at(0, 0.62)} Q${at(0.25, 0.34)} ${at(0.5, 0.6)} T${at(1, 0.5)} V${height} H0Z" fill="hsl(${hue} 38% 52%)"/>`,
    `<path d="M${at(0, 0.8)} Q${at(0.3, 0.56)} ${at(0.6, 0.78)} T${at(1, 0.7)} V${height} H0Z" fill="hsl(${hue} 42% 38%)"/>`,
    `<path d="M${at(0, 0.92)} Q${at(0.4, 0.78)} ${at(1, 0.94)} V${height} H0Z" fill="hsl(${hue} 46% 26%)"/>`,
  ]
  // With x2 at 0 and y2 at 1 the gradient runs from top to bottom. Its id must stay the one that
  // the fill of the rectangle names.
  const sky = `<linearGradient id="s" x2="0" y2="1"><stop stop-color="hsl(${hue} 50% 66%)"/><stop offset="1" stop-color="hsl(${hue + 24} 70% 86%)"/></linearGradient><rect width="100%" height="100%" fill="url(#s)"/>`
  // SVG paints in the order of the text, so the sky comes first and each hill covers the one
  // before it.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${sky}${sun}${hills.join('')}</svg>`
  // The text has to be escaped: the bare "#" of "url(#s)" would otherwise end the data and begin a
  // fragment.
  return `data:image/svg+xml,${encodeURIComponent(svg)}`
}

/**
 * Drawn once, when the module loads.
 */
export const PHOTOS = {
  upright: landscape(212, 900, 1260),
  wide: landscape(18, 1600, 900),
  square: landscape(158, 800, 800),
}

// Works in Chinese, as most records hold them.
export const TITLE = '红楼梦'
export const OTHER_TITLE = '西游记'
export const AUTHOR = '曹雪芹'
export const LONG_TITLE =
  'A title that goes on and on, far beyond the end of any line, and so ends in dots'
export const SENTENCE =
  'This is a rather long explanation, which shows how lines break and how high a text may grow. '
