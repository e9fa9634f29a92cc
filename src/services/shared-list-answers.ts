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
import { textOf } from '@/utils/text'
import { countOf, jsonOf, listOf, type Members, membersOf } from './members'
import { readWork } from './server-feed'

const readForm = (row: Members): SharedListForm => ({
  title: textOf(row.title),
  description: textOf(row.description),
  cover: textOf(row.cover),
  visibility: row.visibility === 1 ? 1 : 0,
})

export const readSummary = (row: Members): SharedListSummary => ({
  ...readForm(row),
  id: textOf(row.id),
  owner: textOf(row.owner),
  memberCount: countOf(row.memberCount),
  sourceRank: textOf(row.sourceRank),
})

const readHead = (row: Members): SharedListHead => ({
  ...readForm(row),
  id: textOf(row.id),
  owner: textOf(row.owner),
  inviteCode: textOf(row.inviteCode),
  inviteExpireAt: textOf(row.inviteExpireAt),
})

function readItem(row: Members): SharedListItem {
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

const ROLES = [SHARED_LIST_ROLE_OWNER, SHARED_LIST_ROLE_EDITOR] as const

const readMember = (row: Members): SharedListMember => ({
  userId: textOf(row.userId),
  nickname: textOf(row.nickname),
  avatar: textOf(row.avatar),
  role: ROLES.find((role) => role === row.role) ?? SHARED_LIST_ROLE_VIEWER,
  deactivated: row.deactivated === true,
})

const STATUSES: readonly ItemStatus[] = [-1, 1]

const readProgress = (row: Members): SharedListProgress => ({
  listItemId: textOf(row.listItemId),
  userId: textOf(row.userId),
  userItemId: textOf(row.userItemId),
  status: STATUSES.find((status) => status === row.status) ?? 0,
  stime: textOf(row.stime),
  etime: textOf(row.etime),
  timeInfo: readRounds(jsonOf(row.timeInfo)),
})

export function readDetail(answer: unknown): SharedListDetail {
  const { list, items, members, progress } = membersOf(answer)
  return {
    list: readHead(membersOf(list)),
    items: listOf(items).map(readItem),
    members: listOf(members).map(readMember),
    progress: listOf(progress).map(readProgress),
  }
}

export const readNote = (row: Members): SharedListNote => ({
  id: textOf(row.id),
  userId: textOf(row.userId),
  content: textOf(row.content),
  feedTime: textOf(row.feedTime),
  createdAt: textOf(row.createdAt),
  likes_count: countOf(row.likes_count),
  comments_count: countOf(row.comments_count),
})
