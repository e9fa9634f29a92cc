import type { PlatformAccountRecord, PlatformPostPage } from '@/types/platform'
import type { Envelope } from '@/types/server'
import { textOf } from '@/utils/text'
import { expectAnswer, get, post, type Query } from './client'
import { membersOf, rowsOf } from './members'
import { readAccount, readPosts } from './platform-posts'

const POSTS = 20

const accountPath = (id: string): string => `platform/accounts/${encodeURIComponent(id)}`

/** What the server refuses is empty; a request that fails rejects, as in all that follows. */
async function ask(path: string, query: Query = {}): Promise<unknown> {
  const answer = expectAnswer(await get<Envelope>(path, query))
  return answer.code === 200 ? answer.data : null
}

/** The app's own accounts, which publish posts. */
export const getPlatformAccounts = async (): Promise<PlatformAccountRecord[]> =>
  rowsOf(await ask('platform/accounts')).map(readAccount)

export async function getPlatformAccountDetail(id: string): Promise<PlatformAccountRecord | null> {
  const account = readAccount(membersOf(await ask(accountPath(id))))
  return account.id ? account : null
}

/** Only an answer with the code 200 has followed the account, or left it. */
export const followPlatform = (
  platform_id: string,
  action: 'follow' | 'unfollow',
): Promise<Envelope | null> => post('platform/follows', { platform_id, action })

async function askPosts(
  path: string,
  cursor: string | null,
  size: number,
): Promise<PlatformPostPage> {
  const page = membersOf(await ask(path, { size, cursor: cursor || undefined }))
  return {
    list: readPosts(page.list),
    cursor: textOf(page.next_cursor) || null,
    hasMore: page.has_more === true,
  }
}

/** The posts of the accounts that the user follows. */
export const getDiscoverFeed = (cursor: string | null, size = POSTS): Promise<PlatformPostPage> =>
  askPosts('platform/discover', cursor, size)

export const getPlatformAccountFeeds = (
  id: string,
  cursor: string | null,
  size = POSTS,
): Promise<PlatformPostPage> => askPosts(`${accountPath(id)}/feeds`, cursor, size)
