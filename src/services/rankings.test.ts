/*
 * Gives getUserRankings a stubbed answer per case and counts the lists: a 200 without data has
 * none, while another code or a bare string ends in undefined.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { getUserRankings } from './rankings'

beforeEach(() => void vi.spyOn(console, 'warn').mockReturnValue())

test.each([
  [{ code: 200, data: [{ id: '1', content: '年度', img: '', itemCount: 2 }] }, 1],
  [{ code: 200 }, 0],
  [{ code: 500, data: [{}] }, undefined],
  ['no JSON', undefined],
])('the lists of a user from %o', async (answer, count) => {
  vi.stubGlobal('fetch', async () => new Response(JSON.stringify(answer)))
  expect((await getUserRankings('u/1'))?.length).toBe(count)
  vi.unstubAllGlobals()
})
