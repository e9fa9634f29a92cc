import type { RecordItem, RecordSection } from './record-item'

interface HeaderEntry {
  kind: 'header'
  title: string
}

/** One line of a grid; the last one of a section may be short. */
interface GridRow {
  kind: 'row'
  tiles: readonly RecordItem[]
}

export type ListEntry = HeaderEntry | RecordItem
export type GridEntry = HeaderEntry | GridRow

/** Entries of one kind take over each other's views. */
export const kindOf = (entry: ListEntry | GridEntry): 'header' | 'row' | 'item' =>
  'kind' in entry ? entry.kind : 'item'

const headerOf = ({ title }: RecordSection): HeaderEntry => ({ kind: 'header', title })

/** Sections as one list, each behind its header. The items stay the same objects. */
export const listEntries = (
  sections: readonly RecordSection[],
  hideHeaders: boolean,
): ListEntry[] =>
  sections.flatMap((section) => (hideHeaders ? section.data : [headerOf(section), ...section.data]))

export const gridEntries = (
  sections: readonly RecordSection[],
  columns: number,
  hideHeaders: boolean,
): GridEntry[] =>
  sections.flatMap((section) => {
    const rows: GridEntry[] = hideHeaders ? [] : [headerOf(section)]
    for (let start = 0; start < section.data.length; start += columns) {
      rows.push({ kind: 'row', tiles: section.data.slice(start, start + columns) })
    }
    return rows
  })

/** With other dates a work stands elsewhere and is another entry, which the list does not follow. */
const itemKey = ({ id, shua, stime, etime }: RecordItem): string =>
  `${id}_${shua}_${stime}_${etime}`

/** Stays the same while other entries come and go. */
export function entryKey(entry: ListEntry | GridEntry): string {
  if (!('kind' in entry)) return itemKey(entry)
  if (entry.kind === 'header') return `header_${entry.title}`
  return `row_${entry.tiles.slice(0, 1).map(itemKey)}`
}
