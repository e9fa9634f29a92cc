export type Length = number | `${number}%`

export type Align = 'left' | 'center' | 'right' | 'justify'

/** The declarations of a style attribute; names in lower case, the last of a name counts. */
function declarations(css: string): Map<string, string> {
  const found = new Map<string, string>()
  for (const declaration of css.split(';')) {
    const [name = '', ...value] = declaration.split(':')
    found.set(name.trim().toLowerCase(), value.join(':').trim().toLowerCase())
  }
  return found
}

const MOST_LENGTH = 4000

/** Points or a share of the width; undefined for anything else. */
export function readLength(text: string | undefined): Length | undefined {
  const [, digits, unit] = /^(\d{1,6}(?:\.\d{1,6})?)\s*(px|%)?$/.exec(text?.trim() ?? '') ?? []
  if (digits === undefined) return undefined
  return unit === '%' ? `${Math.min(Number(digits), 100)}%` : Math.min(Number(digits), MOST_LENGTH)
}

const points = (text: string | undefined, most: number): number | undefined => {
  const length = readLength(text)
  return typeof length === 'number' ? Math.min(length, most) : undefined
}

export const ALIGNMENTS: readonly Align[] = ['left', 'center', 'right', 'justify']
export const MOST_INDENT = 96

interface TextCss {
  align?: Align
  indent?: number
  bold?: boolean
  italic?: boolean
  underline?: boolean
  strike?: boolean
}

/** What a style may say about text. Colours are not heard: they would fail in one of the themes. */
export function textCss(css: string | undefined): TextCss {
  if (!css) return {}
  const values = declarations(css)
  const weight = values.get('font-weight')
  const line = values.get('text-decoration') ?? values.get('text-decoration-line') ?? ''
  const style: TextCss = {
    align: ALIGNMENTS.find((name) => name === values.get('text-align')),
    indent: points(values.get('margin-left'), MOST_INDENT),
    bold: weight === undefined ? undefined : weight === 'bold' || Number(weight) >= 600,
    italic: values.get('font-style')?.startsWith('italic'),
    underline: line.includes('underline') || undefined,
    strike: line.includes('line-through') || undefined,
  }
  return Object.fromEntries(Object.entries(style).filter(([, value]) => value !== undefined))
}

export interface PictureStyle {
  width?: Length
  borderRadius?: number
  marginTop?: number
  marginBottom?: number
  alignSelf?: 'flex-start' | 'center' | 'flex-end'
}

const SIDES = { left: 'flex-start', center: 'center', right: 'flex-end' } as const

/** Where a picture stands: its free sides, as editors write them, or an alignment. */
function pictureSide(values: Map<string, string>): PictureStyle['alignSelf'] {
  const shorthand = values.get('margin')?.split(/\s+/) ?? []
  const right = values.get('margin-right') ?? shorthand[1] ?? shorthand[0]
  const left = values.get('margin-left') ?? shorthand[3] ?? right
  if (left === 'auto') return right === 'auto' ? 'center' : 'flex-end'
  if (right === 'auto') return 'flex-start'
  const align = values.get('text-align') ?? values.get('justify-content')
  return align === 'left' || align === 'center' || align === 'right' ? SIDES[align] : undefined
}

const MOST_MARGIN = 64
const MOST_RADIUS = 100

/** What a style may say about a picture: nothing that takes it out of its place in the note. */
export function pictureCss(css: string | undefined): PictureStyle {
  if (!css) return {}
  const values = declarations(css)
  const style: PictureStyle = {
    width: readLength(values.get('width')),
    borderRadius: points(values.get('border-radius'), MOST_RADIUS),
    marginTop: points(values.get('margin-top'), MOST_MARGIN),
    marginBottom: points(values.get('margin-bottom'), MOST_MARGIN),
    alignSelf: pictureSide(values),
  }
  return Object.fromEntries(Object.entries(style).filter(([, value]) => value !== undefined))
}

const FREE_SIDES = {
  'flex-start': ['0', 'auto'],
  center: ['auto', 'auto'],
  'flex-end': ['auto', '0'],
} as const

/** The way back from `pictureCss`. */
export function writePictureCss({ alignSelf, ...style }: PictureStyle): string {
  const [left, right] = alignSelf ? FREE_SIDES[alignSelf] : []
  const values = {
    width: style.width,
    'border-radius': style.borderRadius,
    'margin-top': style.marginTop,
    'margin-bottom': style.marginBottom,
    'margin-left': left,
    'margin-right': right,
  }
  return Object.entries(values)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => `${name}: ${typeof value === 'number' ? `${value}px` : value};`)
    .join(' ')
}
