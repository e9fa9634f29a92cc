/*
 * Writes a scene as one SVG string. Gradients and clip paths are used by their id, so drawing a
 * mark puts them into the shared `defs` and leaves a reference such as url(#d0) in their place.
 * All drawing therefore has to be done before `defs` is joined at the end. What comes later in the
 * string covers what comes earlier: ground, picture, veil, marks.
 */
import type { WidgetMark, WidgetPaint, WidgetScene } from '@/types/widget-scene'

/**
 * Ground, picture and veil share this radius, so that none of them sticks out at the corners of
 * another.
 */
const CORNER = 22
/** White texts can be read through it on a white picture too. */
const VEIL = 0.45

const SIGNS: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
/** One of these in a title would spoil the whole drawing. */
const NO_XML = /[^\t\n\r\u{20}-\u{d7ff}\u{e000}-\u{fffd}\u{10000}-\u{10ffff}]/gu
/**
 * The signs are replaced in one pass, so the "&" of a new "&lt;" isn't escaped again: "a<b & c"
 * becomes "a&lt;b &amp; c".
 */
const escaped = (text: string): string =>
  text.replace(NO_XML, '').replace(/[&<>"]/g, (sign) => SIGNS[sign] ?? sign)

/** A scene as an SVG text. It uses only what the engine of Android's widgets knows of SVG. */
export function svgOf(
  { width, height, ground, picture, marks }: WidgetScene,
  /** The "data:" address of a picture; a missing one is left out. */
  pictureOf: (file: string) => string | undefined,
): string {
  const defs: string[] = []
  // The id is the number of definitions so far, d0 and then d1. So `make` must not call `define`
  // itself: both would get the same id.
  const define = (make: (id: string) => string): string => {
    const id = `d${defs.length}`
    defs.push(make(id))
    return `url(#${id})`
  }
  const gradient = (paints: WidgetPaint[], x2: number, y2: number) =>
    define((id) => {
      // Three paints stop at 0, 0.5 and 1. A single one would divide by zero, so the callers come
      // here only with two or more.
      const stops = paints.map(
        ({ color, opacity = 1 }, i) =>
          `<stop offset="${i / (paints.length - 1)}" stop-color="${color}" stop-opacity="${opacity}"/>`,
      )
      return `<linearGradient id="${id}" x1="0" y1="0" x2="${x2}" y2="${y2}">${stops.join('')}</linearGradient>`
    })
  const paint = (kind: 'fill' | 'stroke', { color, opacity = 1 }: WidgetPaint) =>
    `${kind}="${color}"${opacity < 1 ? ` ${kind}-opacity="${opacity}"` : ''}`
  const image = (
    file: string,
    { x, y, width, height, radius }: Record<'x' | 'y' | 'width' | 'height' | 'radius', number>,
  ) => {
    // Asked before `define`, so that a missing picture leaves no unused clip path behind.
    const address = pictureOf(file)
    if (!address) return ''
    const place = `x="${x}" y="${y}" width="${width}" height="${height}"`
    const clip = define((id) => `<clipPath id="${id}"><rect ${place} rx="${radius}"/></clipPath>`)
    return `<g clip-path="${clip}"><image ${place} preserveAspectRatio="xMidYMid slice" xlink:href="${address}"/></g>`
  }
  const draw = (mark: WidgetMark): string => {
    if (mark.kind === 'picture') return image(mark.file, mark)
    if (mark.kind === 'boxes') {
      const { paints, line = 0, at, radius } = mark
      const [first = { color: '#000000' }] = paints
      const look = line
        ? `fill="none" stroke-width="${line}" ${paint('stroke', first)}`
        : paints.length > 1
          ? `fill="${gradient(paints, 1, 1)}"`
          : paint('fill', first)
      // SVG draws a line half to each side of its path, so the path lies half a line inside the
      // box: 100 wide with a line of 4 becomes 96 wide from x + 2, and a radius of 10 becomes 8.
      // Without a line nothing changes.
      const size = `width="${mark.width - line}" height="${mark.height - line}" rx="${Math.max(0, radius - line / 2)}"`
      const boxes = at.map(([x, y]) => `<rect x="${x + line / 2}" y="${y + line / 2}" ${size}/>`)
      return `<g ${look}>${boxes.join('')}</g>`
    }
    const { x, y, size, align, parts } = mark
    // `text-anchor` counts from x, so x moves to the middle or the end of the box: by 40 or 80 in
    // a width of 80.
    const anchor = { start: 0, center: mark.width / 2, end: mark.width }[align]
    const spans = parts.map(
      ({ text, bold, ...look }) =>
        `<tspan ${paint('fill', look)}${bold ? ' font-weight="bold"' : ''}>${escaped(text)}</tspan>`,
    )
    // The middle of capitals and figures lies a third of the size above their base line.
    return `<text x="${x + anchor}" y="${y + mark.height / 2 + size * 0.36}" font-size="${size}" text-anchor="${align === 'center' ? 'middle' : align}">${spans.join('')}</text>`
  }

  const whole = { x: 0, y: 0, width, height, radius: CORNER }
  const box = `width="${width}" height="${height}" rx="${CORNER}"`
  const paints = ground.map((color) => ({ color }))
  // Empty also when the picture has no address; then the veil below is left out too.
  const covering = picture ? image(picture, whole) : ''
  const drawn = [
    `<rect ${box} fill="${paints.length > 1 ? gradient(paints, 0, 1) : ground[0]}"/>`,
    covering,
    covering && `<rect ${box} fill="#000000" fill-opacity="${VEIL}"/>`,
    ...marks.map(draw),
  ]
  return [
    '<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink"',
    ` width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" font-family="sans-serif">`,
    `<defs>${defs.join('')}</defs>${drawn.join('')}</svg>`,
  ].join('')
}
