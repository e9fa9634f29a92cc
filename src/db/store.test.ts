import { expect, test } from 'vitest'
import { initDataBase } from './init'

const next = () => new Promise((resolve) => setTimeout(resolve, 30))

test('a live query follows the rows that a commit touched', async () => {
  const { database } = await initDataBase()
  const seen: string[][] = []
  await database.write((writer) =>
    writer.insert('user_items', [
      { id: 'a', owner: 'me', title: 'A' },
      { id: 'b', owner: 'me', title: 'B' },
      { id: 'c', owner: 'you', title: 'C' },
    ]),
  )
  const stop = database
    .get('user_items')
    .query((query) => query.where('owner', '=', 'me'))
    .observeWithColumns(['title'], (models) => seen.push(models.map(({ row }) => row.title)))
  await next()
  await database.write((writer) => writer.update('user_items', 'b', { title: 'B2' }))
  await next()
  await database.write((writer) => writer.update('user_items', 'b', { image: 'x' }))
  await next()
  await database.write((writer) => writer.markDeleted('user_items', ['a']))
  await next()
  stop()
  expect(seen).toEqual([['A', 'B'], ['A', 'B2'], ['B2']])
})

test('a failed piece of work leaves nothing behind', async () => {
  const { database } = await initDataBase()
  const work = database.write(async (writer) => {
    await writer.insert('feeds', [{ id: 'n', owner: 'me' }])
    throw new Error('no')
  })
  await expect(work).rejects.toThrow('no')
  expect(await database.get('feeds').query().count()).toBe(0)
})
