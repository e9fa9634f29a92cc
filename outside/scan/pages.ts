/*
 * Draws paragraphs as a printed page in SVG, with the sample texts to put on it. SVG doesn't wrap
 * text by itself here, so `drawPage` breaks it into rows first and derives the height of the page
 * from their number.
 */
import { lines } from '../cover.js'
import { escapeText } from '../site.js'

/** Old texts that belong to everybody. */
export const CHINESE = [
  '老屋离我愈远了；故乡的山水也都渐渐远离了我，但我却并不感到怎样的留恋。我只觉得我四面有看不见的高墙，将我隔成孤身，使我非常气闷。',
  '我在朦胧中，眼前展开一片海边碧绿的沙地来，上面深蓝的天空中挂着一轮金黄的圆月。',
  '我想：希望本是无所谓有，无所谓无的。这正如地上的路；其实地上本没有路，走的人多了，也便成了路。',
]

export const ENGLISH = [
  'I went to the woods because I wished to live deliberately, to front only the essential facts of life, and see if I could not learn what it had to teach, and not, when I came to die, discover that I had not lived.',
  'I did not wish to live what was not life, living is so dear; nor did I wish to practise resignation, unless it was quite necessary.',
]

const SIZE = 32
const WIDTH = 800
const MARGIN = 60

/** A printed page; Chinese paragraphs begin with two blanks as wide as a character. */
export function drawPage(paragraphs: string[], indent = ''): string {
  // The width between the margins in units of the font size: (800 - 120) / 32 = 21.25.
  const ems = (WIDTH - 2 * MARGIN) / SIZE
  // The indent is added before breaking, so it takes its room from the first row of a paragraph
  // only.
  const rows = paragraphs.flatMap((text) => lines(indent + text, ems))
  const height = 2 * MARGIN + rows.length * SIZE * 1.7
  // `y` is a baseline, hence the extra `SIZE` for the first row: 60 + 32 = 92, then 54.4 more for
  // each. Escaping waits until the rows are broken, so that no entity is counted as several
  // letters or cut apart.
  const text = rows.map(
    (row, i) =>
      `<text xml:space="preserve" x="${MARGIN}" y="${MARGIN + SIZE * (1 + i * 1.7)}">${escapeText(row)}</text>`,
  )
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${height}" viewBox="0 0 ${WIDTH} ${height}">
<rect width="${WIDTH}" height="${height}" fill="#fdfbf4"/>
<g fill="#222" font-family="serif" font-size="${SIZE}">${text.join('')}</g>
</svg>`
}
