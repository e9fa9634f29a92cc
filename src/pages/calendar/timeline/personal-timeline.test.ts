/*
 * Runs the timeline builder on small made-up records and compares the row keys. The first test
 * covers day rows, the filter by owner and status, and reuse of the cache; the second checks that
 * computing works in batches gives the same rows as computing them all at once.
 */
import { expect, test } from 'vitest'
import { COMMON } from '@/constants/common'
import { t } from '@/i18n/i18n'
import type { TimeInfoRound } from '@/types/record'
import { newestProgress } from './newest-first'
import { createPersonalTimelineBuilder, type OwnedNote, type OwnedWork } from './personal-timeline'

/**
 * Takes one digit only, 1 to 9.
 */
const day = (n: number) => `2026-05-0${n}T04:00:00.000Z`
const note = (id: string, time: string): OwnedNote => ({
  id,
  owner: 'me',
  item: 'w',
  content: id,
  feedTime: 0,
  time,
})

const work = (timeInfo: TimeInfoRound[], more: Partial<OwnedWork> = {}): OwnedWork => ({
  ...{ id: 'w', owner: 'me', status: 0, type: COMMON.BOOK, title: '', image: '', customImage: '' },
  ...{ stime: '', etime: '', updatedAt: day(1), timeInfo },
  ...more,
})

test('the personal timeline has a row for each day and computes only what changed', () => {
  const build = createPersonalTimelineBuilder()
  const works = [
    work([{ stime: day(2) }]),
    work([{ stime: day(4) }], { id: 'x' }),
    work([{ stime: day(4) }], { id: 'gone', status: -1 }),
    work([{ stime: day(4) }], { id: 'other', owner: 'you' }),
  ]
  const rows = (notes: OwnedNote[]) => build(works, notes, 'me', t, 'zh_cn').map(({ key }) => key)
  const [x, w] = ['x:progress:0:stime:', 'w:progress:0:stime:']
  expect(rows([])).toEqual(['2026-05-04', x, '2026-05-02', w])
  const before = build.cache.get('x')
  // The note falls at the same moment as the start of w and comes before it. Only the signature of
  // w changes, so x has to keep the very same cache object.
  expect(rows([note('n', day(2))])).toEqual(['2026-05-04', x, '2026-05-02', 'w:feed:n', w])
  expect(build.cache.get('x')).toBe(before)
})

test('works computed only when their time comes give the same timeline', () => {
  // Few moments for many entries, so that most of them fall together.
  const moment = (n: number) => day(1 + ((n * n + 3 * n) % 9))
  const works = Array.from({ length: 90 }, (_, n) => {
    const stepInfo = [{ step: 1, time: moment(n + 1) }]
    const rounds = [
      { stime: moment(n), stepInfo },
      { stime: moment(n + 2), etime: moment(n + 4) },
    ]
    // Every seventh work has no rounds; of the others, the odd ones lose their first round.
    return work(n % 7 === 0 ? [] : rounds.slice(n % 2), { id: `w${n}` })
  })
  const notes = works.map(({ id }, n) => ({ ...note(`n${n}`, moment(n + 5)), item: id }))
  const dated = works.map((item) => ({ ...item, newest: newestProgress(item) }))
  const keys = (items: OwnedWork[], build = createPersonalTimelineBuilder()) =>
    build(items, notes.slice(0, 40), 'me', t).map(({ key }) => key)
  // Without newest a work counts as infinitely new, so the undated works all tie, are computed in
  // one batch and sorted together.
  expect(keys(dated)).toEqual(keys(works))

  const build = createPersonalTimelineBuilder()
  // One pull computes the first 16 works and those tied with the last of them, not all 91.
  build.rows([work([{ stime: day(9) }]), ...dated], [], 'me', t).next()
  expect(build.cache.size).toBeLessThan(60)
})
