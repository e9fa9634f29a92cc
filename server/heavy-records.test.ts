import { expect, test } from 'vitest'
import { push, startCommunity } from './test-community.js'
import { sizeWithin } from './text-sizes.js'

test.each([
  [[], 10, 10],
  [[4, 6], 10, 10],
  [[6, 5, 1], 10, 5],
  [[5, 5, 5], 10, 4],
  [[20], 10, 19],
])('of the sizes %j, %i together leave those up to %i', (sizes, most, limit) => {
  expect(sizeWithin(most, sizes)).toBe(limit)
})

test('what is too long to be read hides nothing else', { timeout: 60_000 }, async () => {
  const { users } = await startCommunity('lin', 'wu')
  const [lin, wu] = users
  const long = JSON.stringify(['x'.repeat(5_500_000)])
  const options = '{"type":"ranking"}'
  const list = (id: string, items: string) => ({ id, options, items, created_at: id.length })
  const rounds = '[{"total":9,"stepInfo":[{"step":3}]}]'
  const work = (id: string, time_info: string) => ({ id, did: id, origin: 'douban', time_info })
  const works = [work('a', rounds), work('b', rounds)]
  await push(wu, { user_labels: [list('short', '["a", "b"]'), list('long', long)] })
  const lists = async () => (await lin.ask(`users/${wu.uid}/rankings`)).body.data
  expect(await lists()).toMatchObject([{ id: 'short' }, { id: 'long' }])
  const more = { user_labels: [list('longer', long)], user_items: works }
  await push(wu, more)
  expect(await lists()).toMatchObject([{ id: 'short' }])

  const { id } = (await wu.ask('shared-lists', { title: 'x' })).body.data
  const items = works.map((record) => ({ userItemId: record.id }))
  expect((await wu.ask(`shared-lists/${id}/items/save`, { items })).body.code).toBe(200)
  await push(wu, { user_items: [work('heavy', long)] })
  await wu.ask(`shared-lists/${id}/items/save`, { items: [{ userItemId: 'heavy' }] })
  const detail = async () => (await wu.ask(`shared-lists/${id}`)).body.data
  const second = (await detail()).items.find(({ did }: { did: string }) => did === 'b')
  await wu.ask(`shared-lists/${id}/items/${second.id}/mapping`, { userItemId: 'heavy' })
  const { progress } = await detail()
  const own = progress.find(({ userItemId }: { userItemId: string }) => userItemId === 'a')
  expect(progress).toHaveLength(3)
  expect(own.timeInfo).toEqual([{ total: 9, stepInfo: [{ step: 3 }] }])
})

test('a topic has the notes that name it now, for all who may read them', async () => {
  const { clock, users } = await startCommunity('lin', 'wu')
  const [lin, wu] = users
  const about = (...topics: string[]) => JSON.stringify(topics.map((label) => ({ label })))
  const notesOn = async (topic: string): Promise<string[]> =>
    (await wu.ask(`feeds/get_label?label=${topic}`)).body.data.map(({ id }: { id: string }) => id)
  await push(lin, {
    feeds: [
      { id: 'a', created_at: 5, label_info: about('one', 'two', 'one') },
      { id: 'b', created_at: 6, label_info: about('one'), feed_type: 1 },
      { id: 'c', created_at: 7, label_info: about('one') },
      // It would stand above all others for ever.
      { id: 'late', created_at: clock.now + 1e10, label_info: about('one') },
    ],
  })
  expect([await notesOn('one'), await notesOn('two')]).toEqual([['c', 'a'], ['a']])
  const changes = [
    { id: 'a', label_info: about('two') },
    { id: 'b', feed_type: 0 },
    { id: 'c', feed_type: 1 },
  ]
  await push(lin, {}, { feeds: changes })
  expect([await notesOn('one'), await notesOn('two')]).toEqual([['b'], ['a']])
})

test('others get no more of a note than cards can show', async () => {
  const { users } = await startCommunity('lin', 'wu')
  const [lin, wu] = users
  const labels = Array.from({ length: 900 }, (_, i) => ({ content: `${i}` }))
  const long = 'x'.repeat(30_000)
  const film = { id: 'film', title: long, publisher: long, author: JSON.stringify([long]) }
  const note = { user_item_id: 'film', created_at: 5 }
  const many = { id: 'many', label_info: JSON.stringify(labels), ...note }
  const wide = { id: 'wide', label_info: JSON.stringify([{ content: long }]), ...note }
  await push(lin, { user_items: [film], feeds: [many, wide] })
  const [first, second] = (await wu.ask(`feeds/user/${lin.uid}`)).body.data.list
  expect([first.id, second.id]).toEqual(['wide', 'many'])
  expect(first.labelInfo).toEqual([])
  expect(second.labelInfo).toEqual(labels.slice(0, 20))
  expect(JSON.stringify(first).length).toBeLessThan(3000)
})

test('a shared list has an end, and works can always be taken out of it', async () => {
  const { users } = await startCommunity('lin')
  const [lin] = users
  const author = JSON.stringify(Array.from({ length: 20 }, () => '名'.repeat(300)))
  const works = Array.from({ length: 350 }, (_, i) => ({ id: `w${i}`, title: 'w', author }))
  await push(lin, { user_items: works })
  const { id } = (await lin.ask('shared-lists', { title: 'x' })).body.data
  const save = async (from: number, to: number) => {
    const items = works.slice(from, to).map((work) => ({ userItemId: work.id }))
    return (await lin.ask(`shared-lists/${id}/items/save`, { items })).body.code
  }
  const idsIn = async (): Promise<string[]> =>
    (await lin.ask(`shared-lists/${id}`)).body.data.items.map((item: { id: string }) => item.id)
  expect([await save(0, 250), await save(250, 350)]).toEqual([200, 413])
  const [first, ...others] = await idsIn()
  expect(others).toHaveLength(249)
  const change = { removed: [first] }
  expect((await lin.ask(`shared-lists/${id}/items/patch`, change)).body.code).toBe(200)
  expect(await idsIn()).toEqual(others)
})
