import { atom, useAtom } from 'jotai'
import type { FeedType } from '@/types/record'
import { fieldsOf } from '@/utils/json'
import { keptAtom } from './kept'
import { store } from './store'
import { userInfoAtom } from './user-info'

/** A new note that has not been sent yet. */
export interface DraftFeed {
  /** The work's id, once there is one. */
  item?: string
  /** HTML */
  feed: string
  /** Who wrote it; drafts of older versions do not tell. */
  owner?: string
}

function readDraft(stored: unknown): DraftFeed | '' {
  const { item, feed, owner } = fieldsOf(stored)
  if (typeof feed !== 'string' || !feed) return ''
  return {
    ...(typeof item === 'string' && { item }),
    feed,
    ...(typeof owner === 'string' && { owner }),
  }
}

/** One of each user of the device. Older versions know no list, and find a single one. */
type Drafts = '' | DraftFeed | readonly DraftFeed[]

const asKept = (drafts: readonly DraftFeed[]): Drafts =>
  drafts.length > 1 ? drafts : (drafts[0] ?? '')

const listOf = (drafts: Drafts): readonly DraftFeed[] => {
  if (drafts === '') return []
  return 'feed' in drafts ? [drafts] : drafts
}

const draftsAtom = keptAtom<Drafts>('draftFeed', '', (stored) =>
  asKept((Array.isArray(stored) ? stored : [stored]).flatMap((draft) => readDraft(draft) || [])),
)

const isOf =
  (uid: string) =>
  ({ owner = uid }: DraftFeed): boolean =>
    owner === uid

async function replaceDraft(uid: string, next: readonly DraftFeed[]): Promise<void> {
  await draftsAtom.load()
  const others = listOf(store.get(draftsAtom)).filter((draft) => !isOf(uid)(draft))
  await store.set(draftsAtom, asKept([...others, ...next]))
}

/** The user's own draft; the empty text without one. */
export const draftFeedAtom = Object.assign(
  atom(
    (get) => listOf(get(draftsAtom)).find(isOf(get(userInfoAtom).uid)) ?? '',
    (get, _set, next: DraftFeed | '') =>
      replaceDraft((next ? next.owner : '') || get(userInfoAtom).uid, next ? [next] : []),
  ),
  { load: draftsAtom.load },
)

export const forgetDraft = (uid: string): Promise<void> => replaceDraft(uid, [])

const lastFeedTypeAtom = keptAtom<FeedType>('lastFeedType', 0, (stored) => (stored === 1 ? 1 : 0))

/** Who could read the last note: new ones begin with it. */
export const useLastFeedType = () => useAtom(lastFeedTypeAtom)
