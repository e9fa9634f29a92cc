/*
 * Fetches the unread count together with the remote configuration, lists messages and marks them
 * as read. The count and the configuration go into `userConfigAtom`, while the message list is
 * only returned to the caller. Functions that write to the atom take the session before they ask
 * and check it again afterwards, so an answer that arrives late cannot write into another sign-in.
 * Answers pass through the lenient readers, which replace odd values by defaults.
 */
import { REMOTE_CONFIG_URL } from '@/constants/settings'
import { appVersion } from '@/platform/app-version'
import { store } from '@/state/store'
import { userConfigAtom } from '@/state/user-config'
import type { MessagePage, ServerMessage, UserSource } from '@/types/community'
import type { Envelope, RemoteConfig } from '@/types/server'
import type { Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { get, getRawJSON, post } from './client'
import { countOf, membersOf, rowsOf } from './members'
import { currentSession } from './session'

const PATIENCE_MS = 5000

/** Whether a dotted version comes after another; "1.10" comes after "1.9". */
export function isNewerVersion(version: string, than: string): boolean {
  // A part that does not start with a number counts as 0, so an empty version reads as [0].
  const parts = (text: string) => text.split('.').map((part) => Number.parseInt(part, 10) || 0)
  const known = parts(than)
  const next = parts(version)
  while (next.length < known.length) next.push(0)
  const first = next.findIndex((part, i) => part !== (known[i] ?? 0))
  // The first differing part decides: for "1.10.0" after "1.9.9" that is index 1, and 10 > 9 as
  // numbers. Equal versions give -1 and so false.
  return first >= 0 && next[first] > (known[first] ?? 0)
}

interface UnreadMessages {
  total: number
  config: RemoteConfig
  localVersion: string
}

function askRemoteConfig(version: string): Promise<RemoteConfig | null> {
  const address = `${REMOTE_CONFIG_URL}?version=${encodeURIComponent(version)}`
  return getRawJSON<RemoteConfig>(address, { timeout: PATIENCE_MS })
}

/**
 * Brings the number of unread messages and the remote configuration into `userConfigAtom`, and
 * whether there is a newer version of the app. False, and nothing written, when either fails.
 */
export async function getUnReadMessageCount(): Promise<UnreadMessages | false> {
  const session = currentSession()
  const localVersion = appVersion() ?? '0.0.0'
  // Both requests run side by side. The catch turns a rejected count into null, which would
  // otherwise reject the whole call.
  const [config, answer] = await Promise.all([
    askRemoteConfig(localVersion),
    get<Envelope>('message/get_count', {}, { timeout: PATIENCE_MS }).catch(() => null),
  ])
  if (!config || answer?.code !== 200 || !answer.data || !session.lasts()) return false
  const total = countOf(membersOf(answer.data).total)
  // The spread comes first so that the fields set here win over any of the same name in the
  // configuration. Its version may be a number, hence `String`; a missing one is never newer.
  store.set(userConfigAtom, {
    ...config,
    hasUpdate: isNewerVersion(String(config.version ?? ''), localVersion),
    localVersion,
    unread_count: total,
  })
  return { total, config, localVersion }
}

/**
 * A source without an id is dropped whole, even if it has a nickname.
 */
function readSource(value: unknown): UserSource | undefined {
  const { objectId, nickname, avatar } = membersOf(value)
  const id = textOf(objectId)
  return id ? { objectId: id, nickname: textOf(nickname), avatar: textOf(avatar) } : undefined
}

/**
 * Odd or missing fields do not lose the row: the id falls back from `objectId` to `id`, and a type
 * that is no finite number becomes -1. A reply's target stays only if it has an id (feed) or a
 * text (comment).
 */
function readMessage(row: Fields): ServerMessage {
  const feed = textOf(membersOf(row.replyToFeedSrc).objectId)
  const comment = textOf(membersOf(row.replyToCommentSrc).content)
  return {
    objectId: textOf(row.objectId) || textOf(row.id),
    type: countOf(row.type, -1),
    content: textOf(row.content),
    createdAt: textOf(row.createdAt),
    ownerSrc: readSource(row.ownerSrc),
    replyToFeedSrc: feed ? { objectId: feed } : undefined,
    replyToCommentSrc: comment ? { content: comment } : undefined,
    refId: textOf(row.refId) || undefined,
  }
}

/** The user's messages, newest first; none, and `failed`, on any failure. */
export async function getAllMessageAsync(page: number, size: number): Promise<MessagePage> {
  const answer = await get<Envelope>('message/get_all', { page, size }).catch(() => null)
  const isAnswered = answer?.code === 200
  // After a failure this reads null, which has no members, so the list comes out empty and the
  // total 0.
  const { list, total } = membersOf(isAnswered ? answer.data : null)
  const items = rowsOf(list).map(readMessage)
  return { items, total: countOf(total), page, size, ...(!isAnswered && { failed: true }) }
}

/** Marks all messages as read; the number on the badge goes at once. */
export async function setMessageRead(): Promise<void> {
  const session = currentSession()
  // The client has logged a failure.
  await post('message/read_all').catch(() => null)
  // Also reached when the request has failed, since its rejection became null above.
  if (session.lasts()) store.set(userConfigAtom, { unread_count: 0 })
}
