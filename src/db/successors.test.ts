import { expect, test } from 'vitest'
import type { SqlValue } from '@/platform/sqlite'
import { Successors } from './successors'

test('whoever names an id that has given way means its successor', async () => {
  const successors = new Successors()
  successors.add(new Map([['aa11', 'bb22']]))
  successors.add(new Map([['bb22', 'cc33']]))
  const seen: (readonly SqlValue[])[] = []
  const connection = successors.follow({
    all: async (_, values = []) => {
      seen.push(values)
      return []
    },
    run: async () => {},
    close: async () => {},
  })
  const row = JSON.stringify([['x', JSON.stringify([{ id: 'aa11' }])]])
  await connection.all('', ['aa11', 'none,aa11', '%"aa11"%', row, 5, null])
  const address = 'https://example.com/aa11.jpg'
  await connection.all('', [address, 'aa111'])
  expect(seen).toEqual([
    ['cc33', 'none,cc33', '%"cc33"%', row.replace('aa11', 'cc33'), 5, null],
    [address, 'aa111'],
  ])
})

test.each([
  { name: 'in a row', steps: [{ a: 'b' }, { b: 'c' }], present: { a: 'c', b: 'c' } },
  {
    name: 'in one write',
    steps: [{ a: 'b', b: 'c', c: 'd' }],
    present: { a: 'd', b: 'd', c: 'd' },
  },
  { name: 'back again', steps: [{ a: 'b' }, { a: 'a' }], present: { a: 'a' } },
  {
    name: 'one of them back',
    steps: [{ a: 'b' }, { b: 'c' }, { b: 'b' }],
    present: { a: 'c', b: 'b' },
  },
  { name: 'to and fro', steps: [{ a: 'b' }, { b: 'a' }], present: { a: 'a', b: 'a' } },
])('ids that give way $name', ({ steps, present }) => {
  const successors = new Successors()
  for (const step of steps) successors.add(new Map(Object.entries(step)))
  for (const [id, next] of Object.entries(present))
    expect([id, successors.of(id)]).toEqual([id, next])
})
