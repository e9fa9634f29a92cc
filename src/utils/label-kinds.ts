import type { LabelRef, UserLabel } from '@/types/record'

type Row = Pick<UserLabel, 'id' | 'content' | 'label' | 'options'>

/** One table holds all of these; collected are the community's rankings. */
export type LabelRowKind = 'label' | 'group' | 'list' | 'channel' | 'collected'

/** Not all labels say what they are. */
export function kindOf({ options: { type, labelGroup } }: Pick<Row, 'options'>): LabelRowKind {
  if (type === 'ranking') return 'list'
  if (type === 'channel') return 'channel'
  if (type === 'favorite') return 'collected'
  return labelGroup ? 'group' : 'label'
}

export const isLabelGroup = (row: Pick<Row, 'options'>): boolean => kindOf(row) === 'group'
export const isLabel = (row: Pick<Row, 'options'>): boolean => kindOf(row) === 'label'

/** The order that the user gave to rows of one kind, higher first; others stay as they come. */
export const inOrder = <T extends Pick<Row, 'options'>>(
  rows: readonly T[],
  field: 'labelPriority' | 'priority' | 'groupOrder',
): T[] => [...rows].sort((a, b) => (b.options[field] ?? 0) - (a.options[field] ?? 0))

/** How records and notes name a label or list. */
export const refOf = ({ id, label, content }: Row): LabelRef => ({ id, label, content })

export interface LabelSection<T> {
  /** Empty for the labels without a group. */
  id: string
  name: string
  labels: T[]
}

/** Labels by their groups, then those without; one run without a name when no group holds any. */
export function groupLabels<T extends Row>(
  labels: readonly T[],
  groups: readonly T[],
): LabelSection<T>[] {
  const grouped = inOrder(groups, 'groupOrder')
    .map(({ id, content }) => ({
      id,
      name: content,
      labels: labels.filter(({ options }) => options.groupId === id),
    }))
    .filter((section) => section.labels.length > 0)
  const placed = new Set(grouped.flatMap((section) => section.labels))
  const rest = labels.filter((label) => !placed.has(label))
  return [...grouped, { id: '', name: '', labels: rest }]
}
