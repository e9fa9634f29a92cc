/*
 * Draws avatars and photos as SVG on request instead of storing image files. A picture's address
 * carries all that is needed, a drawing's name and a hue: avatarPicture and photo write such
 * addresses, and the site's answer reads them back and calls the matching drawing. Avatars are 200
 * square and take the hue only in their background, while scenes are 900 by 600 and colour some of
 * their shapes with it too. Nothing is kept between requests, so the same address gives the same
 * picture.
 */
import type { Answer, Site } from '../site.js'

const BASE = 'https://people.example'

/**
 * The address must keep the form that answer matches: lower-case name, hyphen, one to three
 * digits, then .svg.
 */
export const avatarPicture = (motif: Motif, hue: number): string =>
  `${BASE}/avatar/${motif}-${hue}.svg`
export const photo = (scene: Scene, hue: number): string => `${BASE}/photo/${scene}-${hue}.svg`

const circle = (x: number, y: number, r: number, fill: string): string =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="${fill}"/>`
const path = (d: string, fill: string): string => `<path d="${d}" fill="${fill}"/>`
/**
 * Leaves the fill at none, since SVG would otherwise fill an open line with black.
 */
const stroke = (d: string, colour: string, width: number): string =>
  `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`

const INK = '#2b2b33'
const PAPER = '#fffaf0'

/** Drawn on 200 x 200. */
const MOTIFS = {
  // Shapes are joined in painting order, later ones on top, so the ink features have to come after
  // the paper ones.
  cat: () =>
    path('M50 150V62l30 24h40l30-24v88a50 40 0 0 1-100 0z', PAPER) +
    circle(82, 122, 7, INK) +
    circle(118, 122, 7, INK) +
    stroke('M92 140q8 8 8 0q0 8 8 0', INK, 4),
  cup: () =>
    path('M52 86h88v36a38 38 0 0 1-38 38h-12a38 38 0 0 1-38-38z', PAPER) +
    stroke('M140 98q28 2 18 26q-6 12-22 12', PAPER, 9) +
    stroke('M80 70q-8-12 0-22M108 70q-8-12 0-22', PAPER, 6),
  leaf: () =>
    path('M100 30q62 52 0 138q-62-86 0-138z', PAPER) +
    stroke('M100 60v116M100 100l20-18M100 126l-20-18', INK, 4),
  moon: () =>
    path('M124 40a62 62 0 1 0 40 88a52 52 0 1 1-40-88z', PAPER) +
    circle(146, 62, 5, PAPER) +
    circle(52, 48, 4, PAPER),
  wave: () =>
    circle(136, 66, 26, PAPER) +
    path('M0 120q34-34 68 0t68 0t68 0v80H0z', 'rgba(255,250,240,.75)') +
    path('M0 150q34-30 68 0t68 0t68 0v50H0z', PAPER),
  book: () =>
    path('M100 66q-30-22-66-12v92q36-10 66 12q30-22 66-12V54q-36-10-66 12z', PAPER) +
    stroke(
      'M100 70v84M52 82q18-3 32 5M52 106q18-3 32 5M148 82q-18-3-32 5M148 106q-18-3-32 5',
      INK,
      4,
    ),
  bear: () =>
    circle(62, 68, 22, PAPER) +
    circle(138, 68, 22, PAPER) +
    circle(100, 110, 56, PAPER) +
    circle(80, 102, 6, INK) +
    circle(120, 102, 6, INK) +
    path('M88 122h24l-12 12z', INK),
}

/** Drawn on 900 x 600. */
const SCENES = {
  lake: (hue: number) =>
    circle(640, 190, 62, PAPER) +
    path('M0 350L190 170L330 300L500 130L720 330L900 220V400H0z', `hsl(${hue} 34% 38%)`) +
    path('M0 380h900v220H0z', `hsl(${hue} 44% 56%)`) +
    stroke('M560 430h170M600 465h100M80 500h190M380 540h150', 'rgba(255,250,240,.6)', 7) +
    path('M250 452h150q-14 34-40 34h-70q-26 0-40-34z', INK) +
    stroke('M325 452V360l54 70', INK, 7),
  street: (hue: number) =>
    [0, 150, 320, 470, 650, 780]
      .map((x, i) => {
        // Staggers the roofs without chance: the six tops are 150, 233, 166, 249, 182 and 265.
        // With a height of 450 each house reaches at least to 600, the lower edge, and the road is
        // painted over its foot.
        const top = 150 + ((i * 83) % 150)
        // Windows sit in two columns and three rows, the odd numbers on the right. Some are left
        // out by a fixed pattern: the first house lacks numbers 0 and 4, the second only number 3.
        const windows = [0, 1, 2, 3, 4, 5]
          .filter((window) => (window * 7 + i * 3) % 4 !== 0)
          .map(
            (window) =>
              `<rect x="${x + 26 + (window % 2) * 52}" y="${top + 34 + Math.floor(window / 2) * 64}" width="30" height="38" fill="#ffd98a"/>`,
          )
        return `<rect x="${x}" y="${top}" width="136" height="450" fill="hsl(${hue} 26% ${20 + i * 3}%)"/>${windows.join('')}`
      })
      .join('') +
    path('M0 520h900v80H0z', INK) +
    stroke('M40 560h120M260 560h120M480 560h120M700 560h120', '#ffd98a', 6) +
    circle(760, 90, 38, PAPER),
  desk: (hue: number) =>
    `<rect x="520" y="60" width="280" height="270" rx="8" fill="hsl(${hue} 60% 86%)"/>` +
    stroke('M660 60v270M520 195h280', PAPER, 12) +
    path('M0 420h900v180H0z', `hsl(${(hue + 30) % 360} 32% 40%)`) +
    path('M120 380q110-40 190 10q80-50 190-10v70q-110-34-190 16q-80-50-190-16z', PAPER) +
    stroke('M310 392v70M160 402q60-14 110 8M460 402q-60-14-110 8', INK, 4) +
    path('M600 360h96v60a34 34 0 0 1-34 34h-28a34 34 0 0 1-34-34z', `hsl(${hue} 50% 42%)`) +
    stroke('M632 340q-10-16 0-32M662 340q-10-16 0-32', PAPER, 6),
  // The row of dark circles comes last to stand in front of everything. Centred at 596 in a
  // picture 600 high, they show little more than their upper halves.
  stage: (hue: number) =>
    path('M450 0L250 500h400z', 'rgba(255,236,179,.35)') +
    `<ellipse cx="450" cy="500" rx="220" ry="44" fill="#ffecb3"/>` +
    path('M0 0h170q-10 330-90 600H0zM900 0H730q10 330 90 600h80z', `hsl(${hue} 62% 34%)`) +
    circle(450, 330, 30, INK) +
    path('M410 490l16-120h48l16 120z', INK) +
    [90, 190, 290, 390, 490, 590, 690, 790].map((x) => circle(x, 596, 40, INK)).join(''),
}

type Motif = keyof typeof MOTIFS
export type Scene = keyof typeof SCENES
export const SCENE_NAMES: readonly Scene[] = ['lake', 'street', 'desk', 'stage']

/**
 * Checks own keys only, so a name such as "constructor", which every object inherits, does not
 * pass as a drawing.
 */
const isIn = <T extends object>(drawings: T, name: string | undefined): name is keyof T & string =>
  name !== undefined && Object.hasOwn(drawings, name)

/** The scene and the colour of a line such as "[lake 200]". */
export function readPhoto(line: string): [Scene, number] | undefined {
  // The whole line has to match. "[stage 350]" gives stage and 350, while an unknown scene or any
  // other text gives undefined. Hues should stay within three digits, as answer accepts no longer
  // ones.
  const [, scene, hue] = /^\[([a-z]+) (\d+)\]$/.exec(line) ?? []
  return isIn(SCENES, scene) ? [scene, Number(hue)] : undefined
}

/**
 * Lays the shapes over a gradient running from top to bottom, whose second hue is 40 degrees
 * further on and wraps round: 330 ends in 10.
 */
const drawing = (width: number, height: number, hue: number, shapes: string): Answer => ({
  type: 'image/svg+xml',
  body: `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">
<defs><linearGradient id="sky" x2="0" y2="1"><stop stop-color="hsl(${hue} 48% 62%)"/><stop offset="1" stop-color="hsl(${(hue + 40) % 360} 56% 74%)"/></linearGradient></defs>
<rect width="${width}" height="${height}" fill="url(#sky)"/>
${shapes}
</svg>`,
})

/** Where the made-up people keep their avatars and photos. */
export const peoplePictures: Site = {
  name: 'people',
  bases: [BASE],
  answer({ path }) {
    const [, folder, name, number] = /^\/(avatar|photo)\/([a-z]+)-(\d{1,3})\.svg$/.exec(path) ?? []
    // Brings three-digit numbers back onto the colour circle, so 725 becomes 5. For a path that
    // did not match this is NaN, which goes unused because folder is then undefined too.
    const hue = Number(number) % 360
    if (folder === 'avatar' && isIn(MOTIFS, name)) return drawing(200, 200, hue, MOTIFS[name]())
    if (folder === 'photo' && isIn(SCENES, name)) return drawing(900, 600, hue, SCENES[name](hue))
    return undefined
  },
}
