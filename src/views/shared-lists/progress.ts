import { COMMON } from '@/constants/common'
import type { Stage, TypeKey } from '@/types/item'
import type { SharedListItem, SharedListMember, SharedListProgress } from '@/types/shared-list'
import { lastStep, stageOf } from '@/utils/rounds'

/** A member without a linked record has no state yet. */
export type ProgressState = Stage | 'unmapped'

/** What the states are read from: a row of the server, or the user's own record. */
export type Progress = Pick<SharedListProgress, 'stime' | 'etime' | 'timeInfo'>

/** By the list's works, then by its members. */
export type SharedListProgressMap = Record<string, Record<string, Progress>>

export const getProgressState = (row: Progress | undefined): ProgressState =>
  row ? stageOf(row) : 'unmapped'

interface ProgressRatio {
  step: number
  total: number
  /** From 0 to 1. */
  percent: number
}

/** How much of the current round is done; null without a total or a step. */
export function getProgressRatio(row: Progress | undefined): ProgressRatio | null {
  const round = row?.timeInfo[0]
  const step = lastStep(round)
  const total = Number(round?.total) || 0
  return step > 0 && total > 0 ? { step, total, percent: Math.min(step / total, 1) } : null
}

export function getProgressStep(row: Progress | undefined): string {
  const ratio = getProgressRatio(row)
  return ratio ? `${ratio.step}/${ratio.total}` : ''
}

export interface MemberOverall {
  done: number
  doing: number
  total: number
  /** From 0 to 1. */
  percent: number
}

/** How far somebody is with the whole list. */
export function getMemberOverall(
  items: readonly Pick<SharedListItem, 'id'>[],
  progress: SharedListProgressMap,
  userId: string,
): MemberOverall {
  const states = items.map(({ id }) => getProgressState(progress[id]?.[userId]))
  const count = (wanted: ProgressState) => states.filter((state) => state === wanted).length
  const done = count('done')
  const total = items.length
  return { done, doing: count('doing'), total, percent: total > 0 ? done / total : 0 }
}

export const getItemDoneCount = (byUser: Record<string, Progress> = {}): number =>
  Object.values(byUser).filter((row) => getProgressState(row) === 'done').length

/** Who has finished most comes first; equals stay in the list's order. */
export const sortMembersByOverall = (
  members: readonly SharedListMember[],
  items: readonly Pick<SharedListItem, 'id'>[],
  progress: SharedListProgressMap,
): { member: SharedListMember; index: number; overall: MemberOverall }[] =>
  members
    .map((member, index) => ({
      member,
      index,
      overall: getMemberOverall(items, progress, member.userId),
    }))
    .sort((a, b) => b.overall.done - a.overall.done)

const RANKS: readonly ProgressState[] = ['done', 'doing', 'todo', 'unmapped']

/** The same for one work of the list. */
export const sortMembersByProgress = (
  members: readonly SharedListMember[],
  byUser: Record<string, Progress> = {},
): { member: SharedListMember; index: number; state: ProgressState }[] =>
  members
    .map((member, index) => ({ member, index, state: getProgressState(byUser[member.userId]) }))
    .sort((a, b) => RANKS.indexOf(a.state) - RANKS.indexOf(b.state))

export type ListTypeKey = TypeKey | 'other'

export const getItemTypeKey = ({ type }: Pick<SharedListItem, 'type'>): ListTypeKey =>
  type ? COMMON.TABS[type - 1] : 'other'

export interface TypeTab {
  key: ListTypeKey
  count: number
}

/** The types that the list has, with how many works of each. */
export function getTypeTabs(items: readonly Pick<SharedListItem, 'type'>[]): TypeTab[] {
  const keys = items.map(getItemTypeKey)
  return [...COMMON.TABS, 'other' as const]
    .map((key) => ({ key, count: keys.filter((other) => other === key).length }))
    .filter(({ count }) => count > 0)
}
