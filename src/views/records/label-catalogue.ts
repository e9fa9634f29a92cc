import type { UserLabel } from '@/types/record'
import type { Named } from '@/views/records/filter-choices'

export interface LabelCatalogue {
  channels: readonly Named[]
  labels: readonly Named[]
  /** Those with labels in them. */
  groups: readonly Named[]
  /** The ids of a group's labels, by the group's id. */
  groupLabelMap: ReadonlyMap<string, ReadonlySet<string>>
}

export const NO_LABELS: LabelCatalogue = {
  channels: [],
  labels: [],
  groups: [],
  groupLabelMap: new Map(),
}

type LabelRow = Pick<UserLabel, 'id' | 'content' | 'options'>

const named = ({ id, content }: LabelRow): Named => ({ id, content })

/** Sorts labels, groups and channels apart; the rows come newest first. */
export function catalogueOf(rows: readonly LabelRow[]): LabelCatalogue {
  const groups = rows.filter(({ options }) => options.labelGroup)
  const others = rows.filter(({ options }) => !options.labelGroup)
  const labels = others.filter(({ options }) => options.type !== 'channel')
  const groupLabelMap = new Map<string, Set<string>>()
  for (const { id, options } of labels) {
    if (!options.groupId) continue
    const members = groupLabelMap.get(options.groupId) ?? new Set()
    groupLabelMap.set(options.groupId, members.add(id))
  }
  const byOrder = (field: 'labelPriority' | 'groupOrder') => (a: LabelRow, b: LabelRow) =>
    (b.options[field] ?? 0) - (a.options[field] ?? 0)
  return {
    channels: others.filter(({ options }) => options.type === 'channel').map(named),
    labels: labels.sort(byOrder('labelPriority')).map(named),
    groups: groups
      .filter(({ id }) => groupLabelMap.has(id))
      .sort(byOrder('groupOrder'))
      .map(named),
    groupLabelMap,
  }
}
