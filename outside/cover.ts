import { shelf } from './shelf.js'
import { type Answer, escapeText } from './site.js'
import { issues } from './works/issues.js'
import { oneOfMany } from './works/many-films.js'
import type { Kind, Work } from './works/work.js'

const SQUARE: Kind[] = ['podcast', 'album', 'drama', 'audiobook', 'course']

/** The file name of a work's cover, or of a still from one of its episodes. */
export const coverName = ({ id }: Work, episode?: number): string =>
  episode === undefined ? `c${id}` : `c${id}e${episode}`

const NAME = /[/_]c(\d{3}|\d{5})(?:e(\d+))?(?:[._@~/]|$)/

/** A Chinese character is as wide as its line is high, a Latin one about half of it. */
const widthOf = (text: string): number =>
  [...text].reduce((sum, sign) => sum + (/[\u2e80-\uffef]/.test(sign) ? 1 : 0.56), 0)

/** Breaks a text where print would; the width is in ems. */
export function lines(text: string, width: number): string[] {
  const lines: string[] = []
  for (const word of text.match(/[\u2e80-\uffef][，。：！？、”]*|[^\s\u2e80-\uffef]+\s*|\s+/g) ??
    []) {
    const longer = (lines.at(-1) ?? '') + word
    if (lines.length > 0 && widthOf(longer) <= width) lines[lines.length - 1] = longer
    else lines.push(word)
  }
  return lines
}

function draw(work: Work, episode?: string): string {
  const width = episode ? 640 : 400
  const height = episode ? 360 : SQUARE.includes(work.kind) ? 400 : 600
  const hue = (work.id * 47) % 360
  const title = lines(episode ? `第 ${episode} 集` : work.title, 5.4)
  const size = title.length > 4 ? 46 : 60
  const text = title.map(
    (line, i) => `<text x="36" y="${48 + size * (1 + i * 1.2)}">${escapeText(line.trim())}</text>`,
  )
  return `<svg xmlns="http://www.w3.org/2000/svg" preserveAspectRatio="none" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">
<rect width="${width}" height="${height}" fill="hsl(${hue} 42% 30%)"/>
<circle cx="${width * 0.78}" cy="${height * 0.74}" r="${width * 0.42}" fill="hsl(${(hue + 18) % 360} 40% 42%)"/>
<circle cx="${width * 0.2}" cy="${height * 0.96}" r="${width * 0.24}" fill="hsl(${(hue + 345) % 360} 42% 23%)"/>
<g fill="#fff" font-family="sans-serif" font-weight="700" font-size="${size}">${text.join('')}</g>
<text x="36" y="${height - 36}" fill="#fff" fill-opacity="0.8" font-family="sans-serif" font-size="24">${escapeText(work.by[0] ?? '')}</text>
</svg>`
}

/** The picture of an address that ends in a cover's name, whatever its size and kind of file. */
export function coverAt(path: string): Answer | undefined {
  const [, id, episode] = NAME.exec(path) ?? []
  const work = [...shelf, ...issues].find((work) => String(work.id) === id) ?? oneOfMany(Number(id))
  return work && { type: 'image/svg+xml', body: draw(work, episode) }
}
