import { sharedListsVersionAtom } from '@/state/shared-lists-version'
import { store } from '@/state/store'
import type { CursorPage } from '@/types/community'
import type { PublicRank, RankEntry } from '@/types/platform'
import type { Envelope } from '@/types/server'
import type {
  SharedListDetail,
  SharedListForm,
  SharedListInvite,
  SharedListNote,
  SharedListPatch,
  SharedListResult,
  SharedListRole,
  SharedListSummary,
} from '@/types/shared-list'
import { textOf } from '@/utils/text'
import { del, get, post } from './client'
import { AT_A_FORM, ONCE_AT_A_FORM } from './exchange'
import { membersOf, rowsOf } from './members'
import { askPage } from './pages'
import { readDetail, readNote, readSummary } from './shared-list-answers'

const FAILED = 500

const listPath = (listId: string, ...rest: string[]): string =>
  ['shared-lists', listId, ...rest].map(encodeURIComponent).join('/')

/** Nothing here rejects: whoever asks tests the answer for an error. */
async function ask<T>(
  request: Promise<Envelope | null>,
  read: (data: unknown) => T,
): Promise<SharedListResult<T>> {
  try {
    const answer = await request
    return answer?.code === 200 ? { data: read(answer.data) } : { error: answer?.code || FAILED }
  } catch {
    // The client has logged it.
    return { error: 'network' }
  }
}

/** The tab with the lists may be in front again by then. */
async function changing<T>(request: Promise<SharedListResult<T>>): Promise<SharedListResult<T>> {
  const answer = await request
  if (!answer.error) store.set(sharedListsVersionAtom, (version) => version + 1)
  return answer
}

/** The user waits for every change. */
const send = (path: string, body?: object) => post(path, body, AT_A_FORM)
const remove = (path: string) => del(path, AT_A_FORM)

const nothing = () => undefined
const readId = (data: unknown): { id: string } => ({ id: textOf(membersOf(data).id) })

/** All lists in which the user is a member. */
export const getSharedLists = (): Promise<SharedListResult<SharedListSummary[]>> =>
  ask(get('shared-lists'), (data) => rowsOf(data).map(readSummary))

export const getSharedListDetail = (listId: string): Promise<SharedListResult<SharedListDetail>> =>
  ask(get(listPath(listId)), readDetail)

const readInvite = (data: unknown): SharedListInvite => {
  const { inviteCode, inviteExpireAt } = membersOf(data)
  return { inviteCode: textOf(inviteCode), inviteExpireAt: textOf(inviteExpireAt) }
}

type GivenForm = Pick<SharedListForm, 'title'> & Partial<SharedListForm>

const formOf = ({
  title,
  cover = '',
  description = '',
  visibility = 0,
}: GivenForm): SharedListForm => ({ title, cover, description, visibility })

/** With records of the user, when they are given: all of it is made or nothing. */
export const createSharedList = (
  form: GivenForm,
  items: readonly { userItemId: string }[] = [],
): Promise<SharedListResult<{ id: string }>> =>
  changing(ask(post('shared-lists', { ...formOf(form), items }, ONCE_AT_A_FORM), readId))

/** The same ranking has the same key, and so finds the list that the user has made of it. */
export const getPublicRankSourceKey = ({ id, title }: Pick<PublicRank, 'id' | 'title'>): string =>
  id ? `id:${id}` : `title:${title}`

function copiedEntry(entry: RankEntry) {
  const [first] = entry.originList
  return {
    did: textOf(entry.did || entry.id || first?.id),
    origin: entry.origin || first?.origin || '',
    image: entry.image ?? '',
    title: entry.title ?? '',
    type: entry.type ?? 0,
    info: entry,
  }
}

/** Makes a public ranking a list of the user's own. */
export const copyPublicRank = (rank: PublicRank): Promise<SharedListResult<{ id: string }>> =>
  changing(
    ask(
      post('shared-lists/from-public', {
        sourceRank: getPublicRankSourceKey(rank),
        title: rank.title,
        cover: rank.image,
        description: rank.desc,
        items: rank.list.map(copiedEntry),
      }),
      readId,
    ),
  )

export const joinSharedList = (code: string): Promise<SharedListResult<{ id: string }>> =>
  ask(send('shared-lists/join', { code }), readId)

/** What is not given stays as the server has it. The answer has the new code, if it made one. */
export const updateSharedList = (
  listId: string,
  changes: Partial<SharedListForm>,
): Promise<SharedListResult<SharedListInvite>> =>
  changing(ask(send(listPath(listId, 'update'), changes), readInvite))

/** Deletes the list for all its members. */
export const dissolveSharedList = (listId: string): Promise<SharedListResult> =>
  changing(ask(remove(listPath(listId)), nothing))

export const leaveSharedList = (listId: string): Promise<SharedListResult> =>
  changing(ask(send(listPath(listId, 'leave')), nothing))

export const resetSharedListInvite = (
  listId: string,
): Promise<SharedListResult<SharedListInvite>> =>
  ask(send(listPath(listId, 'invite', 'reset')), readInvite)

export const patchSharedListItems = (
  listId: string,
  { added = [], removed = [], order = [], moved = [] }: Partial<SharedListPatch>,
): Promise<SharedListResult> =>
  ask(send(listPath(listId, 'items', 'patch'), { added, removed, order, moved }), nothing)

/** The record tells from now on how far the user is with the work. */
export const setSharedListMapping = (
  listId: string,
  listItemId: string,
  userItemId: string,
): Promise<SharedListResult> =>
  ask(send(listPath(listId, 'items', listItemId, 'mapping'), { userItemId }), nothing)

export const clearSharedListMapping = (
  listId: string,
  listItemId: string,
): Promise<SharedListResult> =>
  ask(remove(listPath(listId, 'items', listItemId, 'mapping')), nothing)

export const removeSharedListMember = (listId: string, userId: string): Promise<SharedListResult> =>
  ask(remove(listPath(listId, 'members', userId)), nothing)

export const updateSharedListMemberRole = (
  listId: string,
  userId: string,
  role: SharedListRole,
): Promise<SharedListResult> =>
  ask(send(listPath(listId, 'members', userId, 'role'), { role }), nothing)

/** What members have written about a work of the list; the empty page on any failure. */
export const getSharedListItemFeeds = (
  listId: string,
  listItemId: string,
  lastFeedId = '',
): Promise<CursorPage<SharedListNote>> =>
  askPage(
    listPath(listId, 'items', listItemId, 'feeds'),
    { lastFeedId: lastFeedId || undefined },
    readNote,
  )
