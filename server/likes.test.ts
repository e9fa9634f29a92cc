import { expect, test } from 'vitest'
import { startTestServer } from './test-server.js'

test('likes count once for each user, and reach the author and everyone who reads the topic', async () => {
  const { address, call, enter } = await startTestServer()
  const lin = await enter('lin@example.com')
  const wu = await enter('wu@example.com')
  const topic = [{ id: 't', label: 'topic', content: '话题' }]
  const note = (id: string, more: object) => ({
    id,
    user_item_id: 'work',
    content: id,
    created_at: 1,
    label_info: JSON.stringify(topic),
    ...more,
  })
  const owner = lin.properties.id
  const created = {
    user_items: [{ id: 'work', title: '活着', type: 1 }],
    feeds: [
      note('open', {}),
      note('own', { feed_type: 1 }),
      note('other', { label_info: '[{"id":"x","label":"other","content":"topic"}]' }),
    ],
  }
  const push = { owner, id: 'p', since: 0, created, updated: {}, deleted: {} }
  expect((await call('push', lin.access_token, push)).body.code).toBe(200)

  const like = async (token: string, id: string, method = 'POST') => {
    const headers = { 'Content-Type': 'application/json', Authorization: token }
    return (await fetch(`${address}/api/feeds/${id}/like`, { method, headers })).status
  }
  const read = async (token: string) =>
    (await call('feeds/get_label?label=topic&page=1&size=10&type=1', token)).body.data

  expect(await like(wu.access_token, 'open')).toBe(200)
  expect(await like(wu.access_token, 'open')).toBe(200)
  expect(await like(lin.access_token, 'open')).toBe(200)
  expect(await read(wu.access_token)).toMatchObject([
    { id: 'open', likes_count: 2, isLiked: true, info: { title: '活着' }, labelInfo: topic },
  ])
  expect(await like(lin.access_token, 'open', 'DELETE')).toBe(200)
  expect(await read(lin.access_token)).toMatchObject([{ likes_count: 1, isLiked: false }])

  const { data } = (await call('sync', lin.access_token, { owner, since: 0, known: 0 })).body
  expect(JSON.stringify(data.rows.feeds)).toContain('"likes_count":1')

  expect(await like(wu.access_token, 'own')).toBe(404)
  expect(await like(lin.access_token, 'own')).toBe(200)
  expect(await like(wu.access_token, 'nothing')).toBe(404)
  expect(await like('', 'open')).toBe(401)
})
