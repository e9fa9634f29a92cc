import { expect, test } from 'vitest'
import { databaseWith } from '@/db/test-database'
import type { NotedWork } from '@/types/server'
import { findCandidates } from './candidates'

test('offers the records of the same work, else those with its title or the typed words', async () => {
  const database = await databaseWith([
    { id: 'same', did: '1', title: '三体', created_at: 1 },
    { id: 'namesake', did: '2', title: '三体全集', created_at: 2 },
    { id: 'book', did: '1396', origin: 'wx-read', type: 1, title: '数学', created_at: 0 },
    {
      id: 'film',
      did: '1396',
      origin: 'tmdb',
      title: '镜子',
      tickets: { mediaType: 'movie' },
      created_at: 0,
    },
    ...Array.from({ length: 9 }, (_, n) => ({ id: `sea${n}`, title: `海 ${n}`, created_at: n })),
  ])
  const find = async (did: string, title: string, words = '', info: NotedWork = {}) =>
    (await findCandidates(database, { did, origin: 'tmdb', title, info }, words)).map(
      ({ id }) => id,
    )
  expect(await find('1', '三体', '  ')).toEqual(['same'])
  expect(await find('7', '三体')).toEqual(['namesake', 'same'])
  expect(await find('1', '三体', ' 海 ')).toEqual(['sea8', 'sea7', 'sea6', 'sea5', 'sea4'])
  expect(await find('', '')).toEqual([])
  expect(await find('1396', '绝命毒师', '', { mediaType: 'tv' })).toEqual([])
  expect(await find('1396', '镜子', '', { mediaType: 'movie' })).toEqual(['film'])
})
