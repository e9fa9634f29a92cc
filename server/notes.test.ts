import { expect, test } from 'vitest'
import { startTestServer } from './test-server.js'

test('no note of one user keeps others from reading a topic or from sending theirs, or shows their works', async () => {
  const { address, call, enter } = await startTestServer()
  const lin = await enter('lin@example.com')
  const wu = await enter('wu@example.com')
  const push = async (user: typeof lin, created: object, since = 0) => {
    const name = { owner: user.properties.id, id: JSON.stringify(created).slice(-30), since }
    return (await call('push', user.access_token, { ...name, created, updated: {}, deleted: {} }))
      .body
  }
  const note = (id: string, more: object = {}) => ({
    id,
    created_at: 1,
    label_info: '[{"id":"t","label":"topic","content":"t"}]',
    ...more,
  })
  const work = { id: 'private', title: 'a work without a public note', type: 1 }
  await push(lin, { user_items: [work], feeds: [note('open')] })

  const heavy = { id: 'heavy', title: 'x'.repeat(300_000), type: 1 }
  const odd = [
    { label_info: '["topic", null, 1, {"label":"topic"}]' },
    { label_info: '"topic"' },
    { label_info: '{"label":"topic"}' },
    { label_info: '['.repeat(3000) + ']'.repeat(3000) },
    { updated_at: 9e15, created_at: -9e15, feed_time: 9e15 },
    { user_item_id: 'private' },
    { content: 'x'.repeat(300_000) },
    { user_item_id: 'heavy' },
    // To read many such lists would hold up everybody.
    { label_info: JSON.stringify([{ label: 'topic' }, 'x'.repeat(30_000)]) },
  ]
  const feeds = odd.map((more, index) => note(`odd${index}`, more))
  expect(await push(wu, { feeds, user_items: [heavy] })).toMatchObject({ code: 200 })
  const { status, body } = await call('feeds/get_label?label=topic', lin.access_token)
  expect(status).toBe(200)
  expect(body.data.map(({ id }: { id: string }) => id)).toEqual(['odd0', 'odd5', 'open', 'odd4'])
  expect(JSON.stringify(body)).not.toContain(work.title)

  const { data } = (
    await call('sync', lin.access_token, { owner: lin.properties.id, since: 0, known: 0 })
  ).body
  const headers = { Authorization: wu.access_token }
  await fetch(`${address}/api/feeds/open/like`, { method: 'POST', headers })
  expect(await push(lin, { feeds: [note('next')] }, data.time)).toMatchObject({ code: 200 })
})
