import { expect, test } from 'vitest'
import { databaseWith } from '@/db/test-database'
import { findCandidates } from './candidates'

test('offers the records of the same work, else those with its title or the typed words', async () => {
  const database = await databaseWith([
    { id: 'same', did: '1', title: '三体', created_at: 1 },
    { id: 'namesake', did: '2', title: '三体全集', created_at: 2 },
    ...Array.from({ length: 9 }, (_, n) => ({ id: `sea${n}`, title: `海 ${n}`, created_at: n })),
  ])
  const find = async (did: string, title: string, words = '') =>
    (await findCandidates(database, { did, title }, words)).map(({ id }) => id)
  expect(await find('1', '三体', '  ')).toEqual(['same'])
  expect(await find('7', '三体')).toEqual(['namesake', 'same'])
  expect(await find('1', '三体', ' 海 ')).toEqual(['sea8', 'sea7', 'sea6', 'sea5', 'sea4'])
  expect(await find('', '')).toEqual([])
})
