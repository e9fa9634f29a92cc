import { expect } from 'vitest'
import type { ServerMessage } from '@/types/community'
import type { TokenGrant } from '@/types/server'
import { startTestServer } from './test-server.js'

type TestServer = Awaited<ReturnType<typeof startTestServer>>

/** What a test does as one user. */
const personOf = ({ address, call, clock }: TestServer, grant: TokenGrant) => {
  const { access_token: token, properties } = grant
  return {
    uid: properties.id,
    ask: async (path: string, body?: unknown) => {
      clock.now += 1000
      return call(path, token, body)
    },
    drop: async (path: string) => {
      const headers = { Authorization: token }
      const answer = await fetch(`${address}/api/${path}`, { method: 'DELETE', headers })
      return { status: answer.status, body: await answer.json() }
    },
    comment: async (feedId: string, content: string, reply = {}) =>
      (await call('comments/add', token, { feedId, content, ...reply })).body,
    messages: async (): Promise<ServerMessage[]> =>
      (await call('message/get_all?page=1&size=20', token)).body.data.list,
    unread: async () => (await call('message/get_count', token)).body.data.total,
  }
}

export type Person = ReturnType<typeof personOf>

export async function push({ uid, ask }: Person, created: object, updated = {}): Promise<void> {
  let since = 0
  for (let more = true; more; ) {
    const { data } = (await ask('sync', { owner: uid, since, known: since })).body
    since = data.time
    more = data.more
  }
  const change = { owner: uid, id: `${since}`, since, created, updated }
  expect((await ask('push', { ...change, deleted: {} })).body.code).toBe(200)
}

/** Some people; the first has written an open and a private note. */
export async function startCommunity(...names: string[]) {
  const server = await startTestServer({ tokenMinutes: 100 * 24 * 60 })
  const grants: TokenGrant[] = []
  // One caller can wait for so many codes at once.
  for (const name of names) grants.push(await server.enter(`${name}@example.com`))
  const users = grants.map((grant) => personOf(server, grant))
  const feeds = [
    { id: 'open', content: 'open', created_at: 1 },
    { id: 'own', content: 'own', created_at: 1, feed_type: 1 },
  ]
  await push(users[0], { feeds })
  return { ...server, users }
}
