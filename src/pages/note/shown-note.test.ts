import { expect, test } from 'vitest'
import { databaseWith, ME } from '@/db/test-database'
import { readServerFeed } from '@/services/server-feed'
import { noteOf, workOf } from './shown-note'

const server = readServerFeed({
  id: 'n',
  item: 'w',
  title: 'Dune',
  info: { title: '' },
  owner: 'wu',
  nickname: 'Wu',
  content: 'on the server',
  feedType: 0,
  thumb: 45,
  likes_count: 5,
  comments_count: 2,
  isLiked: true,
  feedTime: '2026-03-05T04:00:00.000Z',
})

test('a note is known by its id, from a card or from the server', () => {
  const byId = { opened: { feed: { id: 'n' } } }
  expect(noteOf(byId)).toBeNull()
  expect(noteOf({ ...byId, server })).toMatchObject({
    content: 'on the server',
    nickname: 'Wu',
    time: Date.parse(server.feedTime),
    isLiked: true,
  })
  expect(workOf({ ...byId, server })).toMatchObject({ id: 'w', title: 'Dune', thumb: 45 })

  const card = { feed: { id: 'n', content: 'card' }, item: { id: 'w', title: 'Dune', owner: 'wu' } }
  expect(noteOf({ opened: card })).toMatchObject({ content: 'card', owner: 'wu', likes_count: 0 })
  expect(workOf({ opened: card, server })).toMatchObject({ title: 'Dune', thumb: 45 })
})

test('what the user has just changed holds over the server’s copy, which adds name and counts', async () => {
  const database = await databaseWith([{}])
  await database.write((writer) =>
    writer.insert('feeds', [
      {
        id: 'n',
        owner: ME,
        content: 'changed',
        feed_type: 1,
        created_at: 7,
        user_item_id: 'item0',
      },
    ]),
  )
  const feed = (await database.get('feeds').find('n')).toPureData()
  const note = noteOf({ opened: { feed: { id: 'n' } }, local: { feed }, server })
  expect(note).toMatchObject({ content: 'changed', feedType: 1, owner: ME, time: 7 })
  expect(note).toMatchObject({ nickname: 'Wu', likes_count: 5, comments_count: 2 })
})
