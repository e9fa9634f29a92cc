import { expect, test } from 'vitest'
import { Platform } from './platform.js'
import type { Feature } from './site.js'
import { startTestServer } from './test-server.js'

const account = (id: string, place: number) => ({
  id,
  place,
  name: `Account ${id}`,
  bio: '',
  update_freq: 'daily',
  avatar: '#123456',
})

async function startWithAccounts() {
  let platform: Platform | undefined
  const more: Feature = (_server, { db }) => {
    platform = new Platform(db)
    for (const [place, id] of ['news', 'lists', 'quiet'].entries()) {
      platform.addAccount(account(id, place))
    }
  }
  const server = await startTestServer({ more })
  if (!platform) throw new Error('the accounts are missing')
  return { ...server, platform }
}

test('discover shows the posts of the followed accounts once each, the newest first', async () => {
  const { call, enter, platform } = await startWithAccounts()
  const { access_token: lin } = await enter('lin@example.com')
  const { access_token: wu } = await enter('wu@example.com')
  // Several come out at the same moment.
  for (let i = 0; i < 7; i++) {
    const payload = { title: `n${i}` }
    platform.publish('news', 1000 + Math.floor(i / 3), { content_type: 4, payload })
    platform.publish('lists', 1001, { content_type: 2, payload: { text: `l${i}`, items: [] } })
  }

  const follow = async (platform_id: string, action = 'follow') =>
    (await call('platform/follows', lin, { platform_id, action })).status
  expect((await call('platform/discover', lin)).body.data).toEqual({
    list: [],
    next_cursor: null,
    has_more: false,
  })
  expect([await follow('news'), await follow('news'), await follow('quiet')]).toEqual([
    200, 200, 200,
  ])
  expect([await follow('nobody'), await follow('news', 'leave')]).toEqual([404, 400])
  const marks = async (token: string) =>
    (await call('platform/accounts', token)).body.data.map(
      ({ id, following }: { id: string; following: boolean }) => [id, following],
    )
  expect(await marks(lin)).toEqual(Object.entries({ news: true, lists: false, quiet: true }))
  expect(await marks(wu)).toEqual(Object.entries({ news: false, lists: false, quiet: false }))

  const readAll = async (path: string) => {
    const pages: { id: string; createdAt: string }[][] = []
    let cursor = ''
    do {
      const { data } = (await call(`${path}?size=3${cursor && `&cursor=${cursor}`}`, lin)).body
      pages.push(data.list)
      cursor = data.next_cursor ?? ''
      expect(data.has_more).toBe(cursor !== '')
    } while (cursor)
    const list = pages.flat()
    expect(pages.map(({ length }) => length)).toEqual(
      pages.map((_, i) => Math.min(3, list.length - 3 * i)),
    )
    expect(new Set(list.map(({ id }) => id)).size).toBe(list.length)
    const times = list.map(({ createdAt }) => createdAt)
    expect(times).toEqual(times.toSorted().reverse())
    return list
  }
  const news = await readAll('platform/discover')
  expect(news).toHaveLength(7)
  expect(news[0]).toMatchObject({
    content_type: 4,
    createdAt: new Date(1002).toISOString(),
    platform: { id: 'news', name: 'Account news' },
    payload: { title: 'n6' },
  })
  expect(await readAll('platform/accounts/lists/feeds')).toHaveLength(7)

  expect((await call('platform/accounts/quiet', lin)).body.data).toMatchObject({
    name: 'Account quiet',
    avatar: '#123456',
    following: true,
  })
  expect(await follow('news', 'unfollow')).toBe(200)
  expect(await readAll('platform/discover')).toEqual([])
  expect((await call('platform/accounts/nobody', lin)).status).toBe(404)
  expect((await call('platform/accounts/nobody/feeds', lin)).status).toBe(404)
  expect((await call('platform/discover?cursor=x', lin)).status).toBe(400)
  expect((await call('platform/discover')).status).toBe(401)
})

test('a post with a note goes when the note becomes private or is deleted', async () => {
  const { call, enter, platform } = await startWithAccounts()
  const { access_token: token, properties } = await enter('lin@example.com')
  const { access_token: reader } = await enter('wu@example.com')
  let since = 0
  const push = async (changes: object) => {
    const rows = { created: {}, updated: {}, deleted: {}, ...changes }
    const { body } = await call('push', token, {
      owner: properties.id,
      id: `push-${since}`,
      since,
      ...rows,
    })
    expect(body.code).toBe(200)
    since = body.data.time
  }
  const note = (id: string) => ({ id, user_item_id: 'work', content: id, created_at: 1 })
  const user_items = [{ id: 'work', title: '活着', type: 1, thumb: 40 }]
  await push({ created: { user_items, feeds: [note('first'), note('second')] } })
  platform.publish('news', 1, { content_type: 1, feed: 'first' })
  platform.publish('news', 2, { content_type: 1, feed: 'second' })

  const read = async (user: string): Promise<unknown[]> =>
    (await call('platform/accounts/news/feeds?size=1', user)).body.data.list
  expect(await read(reader)).toMatchObject([
    {
      content_type: 1,
      feed_data: { id: 'second', item: 'work', info: { title: '活着' }, owner: properties.id },
    },
  ])
  await push({ updated: { feeds: [{ id: 'second', feed_type: 1 }] } })
  for (const user of [reader, token]) {
    expect(await read(user)).toMatchObject([{ feed_data: { id: 'first' } }])
  }
  await push({ deleted: { feeds: ['first'] } })
  expect(await read(reader)).toEqual([])
})
