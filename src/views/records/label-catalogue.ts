import type { UserLabel } from '@/types/record'
import { inOrder, isLabel, isLabelGroup, kindOf } from '@/utils/label-kinds'

/** A label, group or channel to choose. */
export interface Named {
  id: string
  content: string
}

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
  const groups = rows.filter(isLabelGroup)
  const labels = rows.filter(isLabel)
  const groupLabelMap = new Map<string, Set<string>>()
  for (const { id, options } of labels) {
    if (!options.groupId) continue
    const members = groupLabelMap.get(options.groupId) ?? new Set()
    groupLabelMap.set(options.groupId, members.add(id))
  }
  return {
    channels: rows.filter((row) => kindOf(row) === 'channel').map(named),
    labels: inOrder(labels, 'labelPriority').map(named),
    groups: inOrder(groups, 'groupOrder')
      .filter(({ id }) => groupLabelMap.has(id))
      .map(named),
    groupLabelMap,
  }
}
