/*
 * Reads the server's answers about shared lists into typed objects, field by field. readDetail
 * splits one answer into the list, its items, members and progress and gives each row to its own
 * reader, while readSummary and readNote serve the overview of lists and the notes on a work.
 * Unknown roles, states and visibilities end in a fixed default instead of passing through.
 */
import { readRounds } from '@/db/entries'
import type { ItemStatus } from '@/types/item'
import {
  SHARED_LIST_ROLE_EDITOR,
  SHARED_LIST_ROLE_OWNER,
  SHARED_LIST_ROLE_VIEWER,
  type SharedListDetail,
  type SharedListForm,
  type SharedListHead,
  type SharedListItem,
  type SharedListMember,
  type SharedListNote,
  type SharedListProgress,
  type SharedListSummary,
} from '@/types/shared-list'
import type { Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { countOf, jsonOf, membersOf, rowsOf } from './members'
import { readWork } from './server-feed'

/**
 * Shared by the summary and the head. Just the number 1 gives visibility 1; '1', true or a missing
 * value gives 0.
 */
const readForm = (row: Fields): SharedListForm => ({
  title: textOf(row.title),
  description: textOf(row.description),
  cover: textOf(row.cover),
  visibility: row.visibility === 1 ? 1 : 0,
})

export const readSummary = (row: Fields): SharedListSummary => ({
  ...readForm(row),
  id: textOf(row.id),
  owner: textOf(row.owner),
  memberCount: countOf(row.memberCount),
  sourceRank: textOf(row.sourceRank),
})

const readHead = (row: Fields): SharedListHead => ({
  ...readForm(row),
  id: textOf(row.id),
  owner: textOf(row.owner),
  inviteCode: textOf(row.inviteCode),
  inviteExpireAt: textOf(row.inviteExpireAt),
})

function readItem(row: Fields): SharedListItem {
  // The type comes from the row itself, not from its info; readWork is used here for its check
  // against the known types.
  const { type } = readWork(row)
  const info = readWork(membersOf(row.info))
  return {
    id: textOf(row.id),
    did: textOf(row.did),
    origin: textOf(row.origin),
    image: textOf(row.image),
    title: textOf(row.title) || (info.title ?? ''),
    type,
    info,
  }
}

/**
 * The viewer is not in this list because it is the fallback for whatever matches neither role.
 */
const ROLES = [SHARED_LIST_ROLE_OWNER, SHARED_LIST_ROLE_EDITOR] as const

const readMember = (row: Fields): SharedListMember => ({
  userId: textOf(row.userId),
  nickname: textOf(row.nickname),
  avatar: textOf(row.avatar),
  role: ROLES.find((role) => role === row.role) ?? SHARED_LIST_ROLE_VIEWER,
  deactivated: row.deactivated === true,
})

/**
 * Zero is missing here since it is the fallback: -1 and 1 are kept, while 2 or '1' becomes 0.
 */
const STATUSES: readonly ItemStatus[] = [-1, 1]

const readProgress = (row: Fields): SharedListProgress => ({
  listItemId: textOf(row.listItemId),
  userId: textOf(row.userId),
  userItemId: textOf(row.userItemId),
  status: STATUSES.find((status) => status === row.status) ?? 0,
  stime: textOf(row.stime),
  etime: textOf(row.etime),
  timeInfo: readRounds(jsonOf(row.timeInfo)),
})

/**
 * A part that is missing does not stop the others from being read, as each goes through its own
 * rowsOf or membersOf.
 */
export function readDetail(answer: unknown): SharedListDetail {
  const { list, items, members, progress } = membersOf(answer)
  return {
    list: readHead(membersOf(list)),
    items: rowsOf(items).map(readItem),
    members: rowsOf(members).map(readMember),
    progress: rowsOf(progress).map(readProgress),
  }
}

export const readNote = (row: Fields): SharedListNote => ({
  id: textOf(row.id),
  userId: textOf(row.userId),
  content: textOf(row.content),
  feedTime: textOf(row.feedTime),
  createdAt: textOf(row.createdAt),
  likes_count: countOf(row.likes_count),
  comments_count: countOf(row.comments_count),
})
