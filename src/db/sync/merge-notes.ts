import { commonPlaces } from './common-places'
import { type Box, type Line, type NoteTexts, readLines, writeLines } from './note-lines'

/** A line with the free ones behind it, which have nothing of their own to be known by. */
interface Paragraph {
  sign: string
  lines: readonly Line[]
}

function paragraphsOf(lines: readonly Line[]): Paragraph[] {
  const starts = lines.flatMap(({ sign }, i) => (sign || i === 0 ? [i] : []))
  return starts.map((start, i) => ({
    sign: lines[start].sign,
    lines: lines.slice(start, starts[i + 1]),
  }))
}

const lookOf = ({ lines }: Paragraph): string =>
  lines.map(({ boxes, html }) => boxes.map(({ open }) => open).join('') + html).join('')

const signsOf = (paragraphs: readonly Paragraph[]): string[] => paragraphs.map(({ sign }) => sign)

interface Placed extends Paragraph {
  /** Where it stands in the former text, or would stand. */
  place: number
  isNew: boolean
  /** The place that it has left for this one. */
  from?: number
}

/** The place that each of the new ones has left, if its author has only moved it. */
function leftPlaces(
  paragraphs: readonly Paragraph[],
  base: readonly Paragraph[],
  former: readonly number[],
): (number | undefined)[] {
  const kept = new Set(former)
  const left = new Map<string, number[]>()
  for (const [place, { sign }] of base.entries()) {
    if (!kept.has(place)) left.set(sign, [...(left.get(sign) ?? []), place])
  }
  return paragraphs.map(({ sign }, i) => (former[i] < 0 ? left.get(sign)?.shift() : undefined))
}

/** What was written anew stands for what went, one for one, or else between the two that stayed. */
function placed(paragraphs: readonly Paragraph[], base: readonly Paragraph[]): Placed[] {
  const former = commonPlaces(signsOf(paragraphs), signsOf(base))
  const from = leftPlaces(paragraphs, base, former)
  const next: number[] = []
  for (let i = former.length - 1, following = base.length; i >= 0; i -= 1) {
    next[i] = following
    if (former[i] >= 0) following = former[i]
  }
  let last = -1
  let written = 0
  return paragraphs.map((paragraph, i) => {
    const isNew = former[i] < 0
    written = isNew ? written + 1 : 0
    if (!isNew) last = former[i]
    const isReplacement = isNew && next[i] - last > 1
    const between = isNew ? last + 0.5 : last
    const place = isReplacement ? Math.min(last + written, next[i] - 1) : between
    return { ...paragraph, place, isNew, from: from[i] }
  })
}

class NoteMerge {
  private readonly merged: Line[] = []
  /** The boxes of what both sides have are one, though each side has its own. */
  private readonly twins = new Map<Box, Box>()

  private readonly isSame = (a: Box, b: Box): boolean =>
    (this.twins.get(a) ?? a) === (this.twins.get(b) ?? b)

  /** How many of the boxes that are open at the end go on with a paragraph. */
  private shared({ lines: [{ boxes }] }: Paragraph): number {
    const open = this.merged.at(-1)?.boxes ?? []
    const parting = boxes.findIndex((box, i) => !open[i] || !this.isSame(open[i], box))
    return parting < 0 ? boxes.length : parting
  }

  /** It looks as on the side that has changed its look. */
  private addCommon(mine: Paragraph, theirs: Paragraph, before?: Paragraph): void {
    const others = theirs.lines[0].boxes
    for (const [i, box] of mine.lines[0].boxes.entries()) {
      if (others[i]?.name !== box.name) break
      if (!this.twins.has(box)) this.twins.set(box, others[i])
    }
    const isTheirs = !before || lookOf(mine) === lookOf(before)
    this.merged.push(...(isTheirs ? theirs : mine).lines)
  }

  /** In the order of the places. Of two for one place theirs is first, unless it ends a list of mine. */
  private addInOrder(mine: readonly Placed[], theirs: readonly Placed[]): void {
    let next = 0
    for (const other of theirs) {
      for (; next < mine.length && mine[next].place <= other.place; next += 1) {
        const own = mine[next]
        if (own.place === other.place && this.shared(own) <= this.shared(other)) break
        this.merged.push(...own.lines)
      }
      this.merged.push(...other.lines)
    }
    for (const { lines } of mine.slice(next)) this.merged.push(...lines)
  }

  /** What both have written anew between two paragraphs that both have left. */
  private addNew(mine: readonly Placed[], theirs: readonly Placed[]): void {
    let [own, other] = [0, 0]
    for (const [i, place] of commonPlaces(signsOf(mine), signsOf(theirs)).entries()) {
      if (place < 0) continue
      this.addInOrder(mine.slice(own, i), theirs.slice(other, place))
      this.addCommon(mine[i], theirs[place])
      own = i + 1
      other = place + 1
    }
    this.addInOrder(mine.slice(own), theirs.slice(other))
  }

  /** A paragraph goes when either side has taken it out, and stays when either has written it. */
  add(base: readonly Paragraph[], mine: readonly Paragraph[], theirs: readonly Paragraph[]): void {
    const [own, other] = [placed(mine, base), placed(theirs, base)]
    const others = new Map(other.flatMap(({ place, isNew }, i) => (isNew ? [] : [[place, i]])))
    const present = new Set(own.map(({ place, isNew, from }) => (isNew ? from : place)))
    let [start, otherStart] = [0, 0]
    const addNewUntil = (end: number, otherEnd: number) => {
      const [a, b] = [own.slice(start, end), other.slice(otherStart, otherEnd)]
      // What both have moved stands where theirs does.
      this.addNew(
        a.filter(({ isNew, from }) => isNew && (from === undefined || others.has(from))),
        b.filter(({ isNew, from }) => isNew && (from === undefined || present.has(from))),
      )
      start = end + 1
      otherStart = otherEnd + 1
    }
    for (const [i, paragraph] of own.entries()) {
      const twin = paragraph.isNew ? undefined : others.get(paragraph.place)
      if (twin === undefined) continue
      addNewUntil(i, twin)
      this.addCommon(paragraph, other[twin], base[paragraph.place])
    }
    addNewUntil(own.length, other.length)
  }

  write(): { html: string; text: string } {
    return writeLines(this.merged, this.isSame)
  }

  /** Whether nothing has come to a side's own lines. */
  isAllOf(lines: readonly Line[]): boolean {
    return lines.length === this.merged.length && lines.every((line, i) => line === this.merged[i])
  }
}

const isEqual = (a: NoteTexts, b: NoteTexts): boolean =>
  a.content === b.content && a.content_json === b.content_json

const WITHOUT_HTML = '""'

/**
 * Merges a note that both sides have changed, paragraph by paragraph. Where both have changed the same
 * one, both versions stay. Without the text that they had in common, everything does.
 */
export function mergeNote(
  base: NoteTexts | undefined,
  mine: NoteTexts,
  theirs: NoteTexts,
): NoteTexts {
  if (isEqual(mine, theirs) || (base && isEqual(base, mine))) return theirs
  if (base && isEqual(base, theirs)) return mine
  // An import has put the plain text in order.
  if (mine.content_json === theirs.content_json && mine.content_json !== WITHOUT_HTML) return mine
  const [own, other] = [readLines(mine), readLines(theirs)]
  const merge = new NoteMerge()
  merge.add(paragraphsOf(base ? readLines(base) : []), paragraphsOf(own), paragraphsOf(other))
  if (merge.isAllOf(other)) return theirs
  if (merge.isAllOf(own)) return mine
  const { html, text } = merge.write()
  const isPlain = mine.content_json === WITHOUT_HTML && theirs.content_json === WITHOUT_HTML
  return { content: text, content_json: isPlain ? WITHOUT_HTML : JSON.stringify(html) }
}
