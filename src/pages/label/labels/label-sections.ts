/*
 * Sorts flat label rows into sections, then lays the sections out as the lines of a list. The
 * first step decides order, search and membership; the second only folds and pairs, so folding
 * never changes the counts in the headers.
 */
import type { UserLabel } from '@/types/record'
import { inOrder, isLabel, isLabelGroup } from '@/utils/label-kinds'

/** Stands for the group of the labels that have none. */
export const UNGROUPED_ID = '__ungrouped__'

interface LabelSection {
  type: 'group' | 'ungrouped'
  group: Pick<UserLabel, 'id' | 'content'> & { labelCount: number }
  labels: UserLabel[]
}

/** Labels under their groups; a search leaves out the groups in which it finds nothing. */
export function groupLabelSections(
  rows: readonly UserLabel[],
  text: string,
  ungrouped: string,
): { groups: UserLabel[]; sections: LabelSection[] } {
  const searching = text.trim() !== ''
  const found = searching ? rows.filter(({ content }) => content.includes(text)) : rows
  const labels = inOrder(found.filter(isLabel), 'labelPriority')
  // Groups are taken from all rows and not from those found, so that a matching label keeps its
  // group even if the group's own name does not match.
  const groups = inOrder(rows.filter(isLabelGroup), 'groupOrder')

  const members = new Map<string, UserLabel[]>(groups.map(({ id }) => [id, []]))
  const rest: UserLabel[] = []
  // Labels without a group and those whose group has no row both end in the rest. As the labels
  // are already in order, each section keeps that order.
  for (const label of labels) (members.get(label.options.groupId ?? '') ?? rest).push(label)

  const sections = groups
    .map((group): LabelSection => {
      const own = members.get(group.id) ?? []
      return { type: 'group', group: { ...group, labelCount: own.length }, labels: own }
    })
    .filter((section) => !searching || section.labels.length > 0)
  // Without a search, an empty ungrouped section still shows beside groups; with no rows at all
  // there is no section.
  if (rest.length > 0 || (!searching && groups.length > 0)) {
    const group = { id: UNGROUPED_ID, content: ungrouped, labelCount: rest.length }
    sections.push({ type: 'ungrouped', group, labels: rest })
  }
  return { groups, sections }
}

export type LabelTabRow =
  | { type: 'header'; key: string; group: LabelSection['group']; sectionType: LabelSection['type'] }
  | { type: 'row'; key: string; labels: UserLabel[] }

/** A line for each section, and its labels two by two while it is open. */
export function labelTabRows(
  sections: readonly LabelSection[],
  isOpen: (groupId: string) => boolean,
): LabelTabRow[] {
  return sections.flatMap(({ type, group, labels }) => {
    const rows: LabelTabRow[] = [
      { type: 'header', key: `header_${group.id}`, group, sectionType: type },
    ]
    if (!isOpen(group.id)) return rows
    // Labels a, b and c give row_a_b and row_c, as slice stops at the end.
    for (let i = 0; i < labels.length; i += 2) {
      const pair = labels.slice(i, i + 2)
      rows.push({ type: 'row', key: `row_${pair.map(({ id }) => id).join('_')}`, labels: pair })
    }
    return rows
  })
}
