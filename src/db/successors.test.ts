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
