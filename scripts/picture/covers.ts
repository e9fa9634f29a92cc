import { COMMON } from '../../src/constants/common.js'
import type { Colors, Work } from './works.js'

/** Fills the lower part of a cover 300 wide. */
type Motif = (colors: Colors, height: number) => string

const each = (count: number, draw: (i: number) => string): string =>
  Array.from({ length: count }, (_, i) => draw(i)).join('')

const MOTIFS = {
  sun: ([, a, b], h) =>
    `<circle cx="150" cy="${h * 0.58}" r="78" fill="${a}"/>${each(
      6,
      (i) =>
        `<path d="M0 ${h * 0.62 + i * 30}q37 ${14 - i} 75 0t75 0 75 0 75 0V${h}H0z" fill="${b}" fill-opacity="${0.3 + i * 0.14}"/>`,
    )}`,
  moon: ([ground, a, b], h) =>
    `<circle cx="188" cy="${h * 0.58}" r="60" fill="${a}"/><circle cx="164" cy="${h * 0.55}" r="53" fill="${ground}"/>${each(
      16,
      (i) =>
        `<circle cx="${(i * 83 + 20) % 290}" cy="${h * 0.42 + ((i * 57) % 150)}" r="${1.4 + (i % 3)}" fill="${a}"/>`,
    )}<path d="M0 ${h - 70}l70-48 60 40 64-64 106 72V${h}H0z" fill="${b}"/>`,
  hills: ([, a, b], h) =>
    `<circle cx="214" cy="${h * 0.46}" r="34" fill="${a}"/>${each(
      4,
      (i) =>
        `<path d="M0 ${h * 0.64 + i * 38}C${60 + i * 20} ${h * 0.5 + i * 36} ${120 - i * 12} ${h * 0.74 + i * 30} ${180 + i * 10} ${h * 0.62 + i * 40}S270 ${h * 0.56 + i * 40} 300 ${h * 0.62 + i * 38}V${h}H0z" fill="${b}" fill-opacity="${0.35 + i * 0.2}"/>`,
    )}`,
  arches: ([ground, a, b], h) =>
    each(
      6,
      (i) =>
        `<path d="M${20 + i * 22} ${h}V${h * 0.66}a${130 - i * 22} ${130 - i * 22} 0 0 1 ${260 - i * 44} 0V${h}z" fill="${[a, ground, b][i % 3]}"/>`,
    ),
  rings: ([ground, a, b], h) =>
    each(
      7,
      (i) =>
        `<circle cx="150" cy="${h * 0.62}" r="${112 - i * 16}" fill="${[a, ground, b, ground][i % 4]}"/>`,
    ),
  windows: ([, a, b], h) =>
    `<path d="M44 ${h}V${h * 0.42}h212V${h}z" fill="${b}"/>${each(20, (i) => {
      const x = 62 + (i % 4) * 47
      const y = h * 0.42 + 20 + Math.floor(i / 4) * 50
      return y + 32 > h
        ? ''
        : `<rect x="${x}" y="${y}" width="32" height="34" rx="3" fill="${a}" fill-opacity="${[0.95, 0.18, 0.18, 0.6, 0.18, 0.95, 0.3][(i * 5) % 7]}"/>`
    })}`,
  leaves: ([, a, b], h) =>
    `<path d="M150 ${h}V${h * 0.38}" stroke="${a}" stroke-width="5"/>${each(10, (i) => {
      const y = h * 0.44 + Math.floor(i / 2) * 46
      const side = i % 2 ? 1 : -1
      return `<path d="M150 ${y + 26}q${side * 34} -${54 - i} ${side * (96 - i * 2)} -34q-${side * 18} 54 -${side * (96 - i * 2)} 34z" transform="translate(0 ${i % 2 ? 0 : 14})" fill="${i % 3 ? a : b}"/>`
    })}`,
  rain: ([, a, b], h) =>
    `${each(
      24,
      (i) =>
        `<path d="M${34 + (i % 6) * 50 + (Math.floor(i / 6) % 2) * 22} ${h * 0.42 + Math.floor(i / 6) * 42 + (i % 2) * 14}l-12 30" stroke="${i % 5 ? a : b}" stroke-width="5" stroke-linecap="round"/>`,
    )}<path d="M60 ${h - 74}a90 82 0 0 1 180 0z" fill="${b}"/><path d="M150 ${h - 74}v42q0 16 -18 16" stroke="${b}" stroke-width="6" fill="none" stroke-linecap="round"/>`,
  waves: ([, a, b], h) =>
    each(
      9,
      (i) =>
        `<path d="M-10 ${h * 0.42 + i * 28}q40 -34 80 0t80 0 80 0 80 0" stroke="${i % 2 ? a : b}" stroke-width="13" fill="none"/>`,
    ),
  blocks: ([, a, b], h) =>
    each(12, (i) => {
      const x = 24 + (i % 3) * 88
      const y = h - 360 + Math.floor(i / 3) * 88
      if (y < h * 0.36) return ''
      return i % 2
        ? `<path d="M${x} ${y}h76v76a76 76 0 0 1 -76 -76z" fill="${a}"/>`
        : `<circle cx="${x + 38}" cy="${y + 38}" r="38" fill="${b}"/>`
    }),
} satisfies Record<string, Motif>

export type MotifName = keyof typeof MOTIFS

export function drawCover({ title, by, type, motif, colors }: Work): string {
  const height = type === COMMON.SOUND ? 300 : 450
  const [ground, , , ink] = colors
  const lines = title.split('|')
  const size = Math.min(38, 390 / Math.max(...lines.map((line) => line.length)))
  const text = lines.map(
    (line, i) => `<text x="24" y="${82 + size * (0.75 + i * 1.08)}">${line}</text>`,
  )
  return `<svg xmlns="http://www.w3.org/2000/svg" width="300" height="${height}" viewBox="0 0 300 ${height}">
<rect width="300" height="${height}" fill="${ground}"/>${MOTIFS[motif](colors, height)}
<g fill="${ink}" font-family="Liberation Serif, Georgia, serif" font-weight="700" font-size="${size}">${text.join('')}</g>
<text x="25" y="${96 + size * lines.length * 1.08}" fill="${ink}" font-family="Liberation Sans, Arial, sans-serif" font-size="14" letter-spacing="1">${by.toUpperCase()}</text>
</svg>`
}
