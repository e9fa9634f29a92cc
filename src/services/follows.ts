/*
 * Follows and unfollows users, removes followers, and lists both sides page by page. Each change
 * goes through one shared path: send the request, adjust the user's own counter in the local
 * profile, raise the follow version and show a message. The lists share one reader that differs
 * only in the path and in which member of a row holds the other user.
 */
import { followVersionAtom } from '@/state/follow-version'
import { store } from '@/state/store'
import { type UserInfo, userInfoAtom } from '@/state/user-info'
import type { FollowUser } from '@/types/community'
import type { Envelope } from '@/types/server'
import type { Fields } from '@/utils/json'
import { headCount } from '@/utils/numbers'
import { textOf } from '@/utils/text'
import { showMsg, whileLoading } from '@/utils/toast'
import { del, post } from './client'
import { AT_A_FORM } from './exchange'
import { membersOf } from './members'
import { askList } from './pages'
import { currentSession, writeUserInfo } from './session'

type Counter = keyof UserInfo['statistic']

/** The signed-in user's own numbers follow without being asked for again. */
function count(counter: Counter, by: 1 | -1): void {
  const { statistic } = store.get(userInfoAtom)
  // The stored number may be missing, since a profile can arrive with empty statistics, so it
  // passes through headCount before the sum as well as after.
  const number = headCount(headCount(statistic[counter]) + by)
  // The spread keeps the other counters, as the whole `statistic` object is replaced.
  void writeUserInfo({ statistic: { ...statistic, [counter]: number } })
  store.set(followVersionAtom, (version) => version + 1)
}

interface Texts {
  done: string
  failed: string
}

/** Whether the server has done it; the user is told either way. */
const change = (
  request: () => Promise<Envelope | null>,
  counter: Counter,
  by: 1 | -1,
  { done, failed }: Texts,
): Promise<boolean> =>
  whileLoading(async () => {
    // Taken before the request, so that it stands for the user who asked.
    const session = currentSession()
    // A rejected request becomes null and counts as failed, so callers get false instead of an
    // exception.
    const answer = await request().catch(() => null)
    const succeeded = answer?.code === 200
    // If the session has ended meanwhile, the count and the message are skipped: they would reach
    // whoever is signed in now.
    if (!session.lasts()) return succeeded
    if (succeeded) count(counter, by)
    showMsg(succeeded ? done : failed)
    return succeeded
  })

const followPath = (uid: string): string => `user/follow/${encodeURIComponent(uid)}`

export const setFollow = (uid: string): Promise<boolean> =>
  change(() => post(followPath(uid), {}, AT_A_FORM), 'followee', 1, {
    done: '已关注',
    failed: '关注失败，请重试',
  })

export const setUnFollow = (uid: string): Promise<boolean> =>
  change(() => del(followPath(uid), AT_A_FORM), 'followee', -1, {
    done: '已取关',
    failed: '取关失败，请重试',
  })

/**
 * This ends the follow from the other side, so the `follower` count drops, not `followee`.
 */
export const removeFollower = (uid: string): Promise<boolean> =>
  change(() => del(`user/follower/${encodeURIComponent(uid)}`, AT_A_FORM), 'follower', -1, {
    done: '已移除',
    failed: '移除失败，请重试',
  })

/** The rows name the user on the other side of the follow. */
async function askUsers(
  path: string,
  side: 'followedSrc' | 'ownerSrc',
  page: number,
  size: number,
): Promise<{ users: FollowUser[]; hasMore: boolean; failed: boolean }> {
  const read = (row: Fields): FollowUser => {
    const { objectId, nickname, avatar } = membersOf(row[side])
    return { id: textOf(objectId), nickname: textOf(nickname), avatar: textOf(avatar) }
  }
  const rows = await askList(path, { page, size }, read)
  // `hasMore` compares the rows before those without an id are dropped: with size 10, ten rows of
  // which one is nameless give 9 users and still true. A failed request gives no users and false.
  return {
    users: rows?.filter(({ id }) => id !== '') ?? [],
    hasMore: rows?.length === size,
    failed: rows === null,
  }
}

/** Whom the signed-in user follows. */
export async function getFollowees(
  page: number,
  size: number,
): Promise<{ followees: FollowUser[]; hasMore: boolean; failed: boolean }> {
  const { users: followees, ...rest } = await askUsers('user/followees', 'followedSrc', page, size)
  return { followees, ...rest }
}

/** Who follows the signed-in user. */
export async function getFollowers(
  page: number,
  size: number,
): Promise<{ followers: FollowUser[]; hasMore: boolean; failed: boolean }> {
  const { users: followers, ...rest } = await askUsers('user/followers', 'ownerSrc', page, size)
  return { followers, ...rest }
}
