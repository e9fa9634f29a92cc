import { expect, test } from 'vitest'
import type { PushRequest } from '@/types/sync'
import { startTestServer } from './test-server.js'

test('the works of others are discovered and recommended, without what is only theirs', async () => {
  const { call, enter, clock } = await startTestServer()
  clock.now = Date.parse('2026-05-04T08:00:00Z')
  const lin = await enter('lin@example.com')
  const wu = await enter('wu@example.com')
  const record = async ({ access_token, properties }: typeof lin, titles: object[]) => {
    const owner = properties.id
    const rows = titles.map((work, i) => ({ id: `${owner}-${i}`, type: 1, ...work }))
    const created = { user_items: rows } as PushRequest['created']
    const push = { owner, id: 'first', since: 0, created, updated: {}, deleted: {} }
    expect((await call('push', access_token, push)).body.code).toBe(200)
  }
  const work = (title: string, did: string, more = {}) => ({
    title,
    did,
    origin: 'douban',
    ...more,
  })
  await record(wu, [
    work('活着', '1'),
    work('许三观卖血记', '2', { author: '["余华"]' }),
    work('五月的书', '3', { pubdate: '1999-05-04', custom_image: 'https://a.example/mine.jpg' }),
    work('新书', '4', { pubdate: '2026-04-01', extra: '{"description":"刚刚出版"}' }),
    { title: '日记', did: '5', origin: wu.properties.id },
    work('改过的书', '6', { pubdate: '2026-04-02', extra: '{"localDetail":true}' }),
    // To read many such rows would hold up everybody.
    work('超长的书', '7', { pubdate: '2026-04-03', extra: JSON.stringify('x'.repeat(30_000)) }),
  ])
  await record(lin, [work('活着', '1', { author: '["余华"]' })])

  const discover = async (query: string) =>
    (await call(`discover?${query}`, lin.access_token)).body.data
  const sections = await discover('type=1')
  expect(sections).toMatchObject([
    {
      section: 'history_today',
      layout: 'card',
      groups: [{ items: [{ id: '3', title: '五月的书' }] }],
    },
    {
      section: 'book_latest',
      groups: [{ items: [{ id: '4', origin: 'douban', type: 1, description: '刚刚出版' }] }],
    },
  ])
  expect(JSON.stringify(sections)).not.toMatch(/mine|日记|改过|超长|keepers/)
  expect(await discover('type=1&day=2026-05-05')).toMatchObject([{ section: 'book_latest' }])

  const ask = async (last_recommendations: string[]) =>
    (await call('recommend', lin.access_token, { type: 1, last_recommendations })).body
  const { total, recommendations } = (await ask(['新书'])).data
  expect(total).toBe(1)
  expect(recommendations.map(({ title }: { title: string }) => title)).toEqual([
    '许三观卖血记',
    expect.any(String),
  ])
  expect(recommendations[0].reason).toContain('活着')
  expect((await ask(['新书', '许三观卖血记', '五月的书'])).code).toBe(404)
  expect((await call('discover?type=9', lin.access_token)).status).toBe(400)
  expect((await call('recommend', '', { type: 1 })).status).toBe(401)
})

test('a film and a series of one number stay two works', async () => {
  const { call, enter, clock } = await startTestServer()
  clock.now = Date.parse('2026-05-04T08:00:00Z')
  const lin = await enter('lin@example.com')
  const wu = await enter('wu@example.com')
  const keep = async ({ access_token, properties }: typeof lin, kinds: string[]) => {
    const owner = properties.id
    const created = {
      user_items: kinds.map((kind) => ({
        id: `${owner}-${kind}`,
        type: 2,
        title: kind,
        did: '7',
        origin: 'tmdb',
        pubdate: '2026-05-01',
        tickets: JSON.stringify({ mediaType: kind }),
      })),
    }
    const push = { owner, id: 'first', since: 0, created, updated: {}, deleted: {} }
    expect((await call('push', access_token, push)).body.code).toBe(200)
  }
  await keep(wu, ['movie', 'tv'])
  await keep(lin, ['movie'])
  const [{ groups }] = (await call('discover?type=2', lin.access_token)).body.data
  expect(groups[0].items).toMatchObject([{ id: '7', title: 'tv', mediaType: 'tv' }])
})

test('a work is shown as most keep it, whoever was first, and each user counts once', async () => {
  const { call, enter } = await startTestServer()
  const keep = async (name: string, did: string, titles: string[]) => {
    const { access_token, properties } = await enter(`${name}@example.com`)
    const work = { type: 1, did, origin: 'douban' }
    const user_items = titles.map((title, i) => ({ id: `${name}-${i}`, title, ...work }))
    const push = { owner: properties.id, id: 'first', since: 0, updated: {}, deleted: {} }
    const answer = await call('push', access_token, { ...push, created: { user_items } })
    expect(answer.body.code).toBe(200)
  }
  await keep('spoiler', '1', ['Buy this', 'Buy that', 'And this'])
  await keep('crowd', '2', ['Mine', 'Mine 2', 'Mine 3', 'Mine 4'])
  await keep('lin', '1', ['活着'])
  await keep('wu', '1', ['活着'])
  const { access_token } = await enter('reader@example.com')
  const { recommendations } = (await call('recommend', access_token, { type: 1 })).body.data
  expect(recommendations).toMatchObject([
    { title: '活着', reason: '有 3 人记录了它' },
    { reason: '有 1 人记录了它' },
  ])
})
