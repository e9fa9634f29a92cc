import qrcode from 'qrcode-generator'

/** The bars of a digit in the right half, as seven modules; the left half has them inverted. */
const RIGHT = '1110010 1100110 1101100 1000010 1011100 1001110 1010000 1000100 1001000 1110100'
  .split(' ')
  .map((bars) => [...bars])
/** Which digits of the left half are mirrored instead: this tells the first digit, which has no bars. */
const MIRRORED = '000000 001011 001101 001110 010011 011001 011100 010101 010110 011010'.split(' ')

const inverted = (bars: string[]): string[] => bars.map((bar) => (bar === '1' ? '0' : '1'))

/** The modules of an EAN-13 code, 1 for black. */
function barsOf(digits: string): string {
  const [first, ...rest] = [...digits].map(Number)
  const left = rest
    .slice(0, 6)
    .flatMap((digit, i) =>
      MIRRORED[first][i] === '1' ? [...RIGHT[digit]].reverse() : inverted(RIGHT[digit]),
    )
  const right = rest.slice(6).flatMap((digit) => RIGHT[digit])
  return `101${left.join('')}01010${right.join('')}101`
}

const rect = (x: number, y: number, width: number, height: number): string =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}"/>`

/** 113 modules wide, with the white that a reader needs on both sides. */
export const BAR_CODE_WIDTH = 113

export function barCode(digits: string): string {
  const bars = [...barsOf(digits)].map((bar, i) => (bar === '1' ? rect(11 + i, 6, 1, 60) : ''))
  const text = `<text x="${BAR_CODE_WIDTH / 2}" y="77" text-anchor="middle" font-family="monospace" font-size="10">${digits}</text>`
  return `<g shape-rendering="crispEdges">${bars.join('')}</g>${text}`
}

/** In a square of 100, white around it included. */
export function qrCode(text: string): string {
  const code = qrcode(0, 'M')
  code.addData(text)
  code.make()
  const count = code.getModuleCount()
  const lines = Array.from({ length: count }, (_, y) =>
    Array.from({ length: count }, (_, x) =>
      code.isDark(y, x) ? `M${x + 4} ${y + 4}h1v1h-1z` : '',
    ),
  )
  return `<path transform="scale(${100 / (count + 8)})" shape-rendering="crispEdges" d="${lines.flat().join('')}"/>`
}
