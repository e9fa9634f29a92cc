import { useAtomValue } from 'jotai'
import { t } from '@/i18n/i18n'
import { followPlatform } from '@/services/platform'
import { currentSession } from '@/services/session'
import { platformFollowsAtom } from '@/state/community'
import { store } from '@/state/store'
import type { PlatformAccountRecord } from '@/types/platform'
import { showMsg } from '@/utils/toast'

type Followed = Pick<PlatformAccountRecord, 'id' | 'following'>

export const isFollowed = ({ id, following }: Followed): boolean =>
  store.get(platformFollowsAtom)[id] ?? following

/** What each user has sent and the server has not answered yet. */
const running = new Map<string, Promise<unknown>>()

/** Posts that are asked for earlier would miss those of an account that is just being followed. */
export const followsSent = (): Promise<unknown> => Promise.all(running.values())

/** Sends one change; false when the server has not made it. */
async function send(id: string, follow: boolean): Promise<boolean> {
  const answer = await followPlatform(id, follow ? 'follow' : 'unfollow').catch(() => null)
  return answer?.code === 200
}

/**
 * Follows an account, or leaves it; that shows at once and goes back when the server fails. Until it
 * has answered, another tap does nothing.
 */
export async function toggleFollow(account: Followed, { quiet = false } = {}): Promise<void> {
  const { id } = account
  const session = currentSession()
  const key = `${session.uid}/${id}`
  if (running.has(key)) return
  const follow = !isFollowed(account)
  const show = (following: boolean) =>
    store.set(platformFollowsAtom, { ...store.get(platformFollowsAtom), [id]: following })
  show(follow)
  const sent = send(id, follow)
  running.set(key, sent)
  const done = await sent
  running.delete(key)
  if (done || !session.lasts()) return
  show(!follow)
  if (!quiet) showMsg(t(follow ? 'add_failed' : 'save_failed'))
}

/** Whether the user follows the account: the same everywhere at the same time. */
export const useIsFollowed = ({ id, following }: Followed): boolean =>
  useAtomValue(platformFollowsAtom)[id] ?? following
