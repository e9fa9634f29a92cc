import type { Database } from '@/db/database'
import { insertUserLabel, renameUserLabelById } from '@/db/labels'
import type { TextKey } from '@/i18n/i18n'
import { knownReason } from '@/i18n/known-reason'
import type { UserLabel } from '@/types/record'
import { uuid } from '@/utils/id'
import { type LabelFailure, MoveToGroup } from './edit-labels'

const LONGEST_NAME = 40

export const isName = (name: string): boolean => name.length > 0 && name.length <= LONGEST_NAME

/** "#" stands for labels elsewhere. */
export const isLabelName = (name: string): boolean => isName(name) && name !== '#'

export const hasName = (rows: readonly UserLabel[], name: string): boolean =>
  rows.some(({ content }) => content === name)

/** What kept a change from being stored; undefined once it is. */
export type Refusal = TextKey | undefined

/** Does the work; a failure is logged and answered by the text for it. */
async function attempt(work: () => Promise<Refusal>, failed: TextKey): Promise<Refusal> {
  try {
    return await work()
  } catch (error) {
    console.warn('[label]:', error)
    return knownReason(error) ?? failed
  }
}

const listeners = new Set<(id: string) => void>()

/** Tells of each label, list and channel that is made while no later listener has come. */
export function onLabelMade(listener: (id: string) => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

export async function insertLabel(
  database: Database,
  label: Pick<UserLabel, 'content' | 'options'>,
): Promise<Refusal> {
  const id = uuid()
  if ((await insertUserLabel(database, { id, ...label })) === 201) return 'label_error_duplicate'
  // Of two pickers, one over the other, the upper one led to the page that makes it.
  const upper = [...listeners].at(-1)
  upper?.(id)
  return undefined
}

/** Adds a label before the others; an empty group id leaves it without a group. */
export async function addLabel(
  database: Database,
  labels: readonly UserLabel[],
  text: string,
  groupId: string,
): Promise<Refusal> {
  const content = text.trim()
  if (!isLabelName(content)) return 'label_input_check'
  if (hasName(labels, content)) return 'label_error_duplicate'
  const group = groupId ? { groupId } : {}
  const options = { type: 'item', labelPriority: labels.length + 1, ...group } as const
  return attempt(() => insertLabel(database, { content, options }), 'add_failed')
}

/** Names a label anew, also where records and notes name it, and puts it into a group. */
export async function editLabel(
  database: Database,
  labels: readonly UserLabel[],
  label: UserLabel,
  text: string,
  groupId: string,
): Promise<Refusal> {
  const content = text.trim()
  const others = labels.filter(({ id }) => id !== label.id)
  if (!isLabelName(content)) return 'label_input_check'
  if (hasName(others, content)) return 'label_error_duplicate'
  if (content !== label.content) {
    const refusal = await rename(database, label.id, content)
    if (refusal) return refusal
  }
  if (groupId === (label.options.groupId ?? '')) return undefined
  const moved: true | LabelFailure = await MoveToGroup(database, label, groupId)
  return moved === true ? undefined : moved.errorKey
}

const rename = (database: Database, id: string, content: string): Promise<Refusal> =>
  attempt(async () => {
    const answer = await renameUserLabelById(database, { id, content })
    return answer === 201 ? 'label_error_duplicate' : undefined
  }, 'record_update_failed')

/** Adds a list before the others, named as it was typed. */
export async function addList(
  database: Database,
  lists: readonly UserLabel[],
  content: string,
): Promise<Refusal> {
  if (!isLabelName(content)) return 'rank_input_error_msg'
  if (hasName(lists, content)) return 'label_error_duplicate'
  const options = { type: 'ranking', priority: lists.length + 1 } as const
  return attempt(() => insertLabel(database, { content, options }), 'add_failed')
}

export async function renameList(
  database: Database,
  lists: readonly UserLabel[],
  id: string,
  content: string,
): Promise<Refusal> {
  if (!isName(content)) return 'rank_input_error_msg'
  if (hasName(lists, content)) return 'label_error_duplicate'
  return rename(database, id, content)
}
