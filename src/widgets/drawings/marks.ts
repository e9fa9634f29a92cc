import type { WidgetBoxes, WidgetPaint, WidgetWords } from '@/types/widget-scene'
import { rgbToHex } from '@/utils/colors'
import { parseColorRgb } from '@/utils/contrast'

const ALPHA = /^rgba\(.*,\s*([\d.]+)\s*\)$/i

export function paintOf(color: string): WidgetPaint {
  const { r, g, b } = parseColorRgb(color) ?? { r: 0, g: 0, b: 0 }
  const alpha = ALPHA.exec(color)?.[1]
  return { color: rgbToHex(r, g, b), ...(alpha && { opacity: Number(alpha) }) }
}

const hundredths = (length: number): number => Math.round(length * 100) / 100

type BoxLook = Pick<WidgetBoxes, 'width' | 'height' | 'radius' | 'line'>

/** Collects boxes by their looks, so that a year of dots is a handful of marks. */
export function collectBoxes() {
  const looks = new Map<string, WidgetBoxes>()
  return {
    add(x: number, y: number, look: BoxLook, colors: readonly string[]) {
      const key = [look.width, look.height, look.radius, look.line, ...colors].join()
      const boxes = looks.get(key) ?? {
        kind: 'boxes',
        ...look,
        paints: colors.map(paintOf),
        at: [],
      }
      looks.set(key, boxes)
      boxes.at.push([hundredths(x), hundredths(y)])
    },
    marks: (): WidgetBoxes[] => [...looks.values()],
  }
}

export const words = (
  place: Pick<WidgetWords, 'x' | 'y' | 'width' | 'height' | 'size'> & Partial<WidgetWords>,
  ...parts: [text: string, color: string, bold?: boolean][]
): WidgetWords => ({
  kind: 'words',
  align: 'start',
  ...place,
  parts: parts.map(([text, color, bold]) => ({ text, ...paintOf(color), ...(bold && { bold }) })),
})

/** The width of a character in sizes of its font, as most fonts have it. */
const widthOf = (character: string): number => {
  if (/[\u1100-\uffef]|[\u{1f000}-\u{3ffff}]/u.test(character)) return 1
  if (/[il.,'|!:;()\s]/.test(character)) return 0.32
  return /[A-Z@%&mw]/.test(character) ? 0.72 : 0.55
}

/** In sizes of its font. */
export const lengthOf = (text: string): number =>
  [...text].reduce((sum, character) => sum + widthOf(character), 0)

/** A word stays together; Chinese may break after any character. */
const UNITS = /[^\s\u2e80-\uffef]+|\s+|./gu

/** Breaks a text into lines that fit, at most so many; the last one is cut off. */
export function linesOf(text: string, width: number, size: number, most: number): string[] {
  const whole = width / size
  const lines = ['']
  let room = whole
  for (const unit of text.trim().match(UNITS) ?? []) {
    const isLast = lines.length === most
    if (lengthOf(unit) > room && lengthOf(unit) <= whole && !isLast) {
      lines.push('')
      room = whole
    }
    for (const sign of unit) {
      if (widthOf(sign) > room) {
        if (lines.length === most) return lines.map((line) => line.trim())
        lines.push('')
        room = whole
      }
      lines[lines.length - 1] += sign
      room -= widthOf(sign)
    }
  }
  return lines.map((line) => line.trim())
}
