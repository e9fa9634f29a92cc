import { expect, test } from 'vitest'
import type { SharedListMember } from '@/types/shared-list'
import {
  getMemberOverall,
  getProgressRatio,
  getProgressState,
  getTypeTabs,
  type Progress,
  sortMembersByOverall,
  sortMembersByProgress,
} from './progress'

const row = (stime = '', etime = '', timeInfo: Progress['timeInfo'] = []): Progress => ({
  stime,
  etime,
  timeInfo,
})
const DONE = row('', '2026-05-01T00:00:00.000Z')
const DOING = row('2026-04-01T00:00:00.000Z')
const TODO = row()
const members = ['a', 'b', 'c', 'd'].map(
  (userId): SharedListMember => ({
    userId,
    nickname: userId,
    avatar: '',
    role: 1,
    deactivated: false,
  }),
)

test('tells how far a member is by the dates of the linked record', () => {
  const states = [undefined, TODO, DOING, DONE].map(getProgressState)
  expect(states).toEqual(['unmapped', 'todo', 'doing', 'done'])
})

test.each([
  [[{ total: 10, stepInfo: [{ step: 3 }, { step: 12 }] }], { step: 12, total: 10, percent: 1 }],
  [[{ total: 10, stepInfo: [{ step: 4 }] }], { step: 4, total: 10, percent: 0.4 }],
  [[{ total: 10, stepInfo: [] }], null],
  [[{ stepInfo: [{ step: 3 }] }], null],
  [[], null],
])('knows the share of the round %j', (rounds, ratio) => {
  const timeInfo = rounds.map((round) => ({
    ...round,
    stepInfo: round.stepInfo.map((entry) => ({ ...entry, time: '' })),
  }))
  expect(getProgressRatio(row('', '', timeInfo))).toEqual(ratio)
})

test('counts works that are still in the list, and ranks members by what they have finished', () => {
  const items = [{ id: '1' }, { id: '2' }, { id: '3' }]
  const progress = { 1: { a: DONE, b: DONE }, 2: { a: DOING, b: DONE, c: DONE }, gone: { a: DONE } }
  expect(getMemberOverall(items, progress, 'a')).toEqual({
    done: 1,
    doing: 1,
    total: 3,
    percent: 1 / 3,
  })
  expect(getMemberOverall([], progress, 'a').percent).toBe(0)
  const best = sortMembersByOverall(members, items, progress)
  expect(best.map(({ member }) => member.userId)).toEqual(['b', 'a', 'c', 'd'])
  const byState = sortMembersByProgress(members, { a: TODO, b: DONE, d: DONE })
  expect(byState.map(({ member }) => member.userId)).toEqual(['b', 'd', 'a', 'c'])
})

test('counts the works of each type', () => {
  expect(getTypeTabs([{ type: 1 }, { type: 2 }, {}, { type: 1 }])).toEqual([
    { key: 'book', count: 2 },
    { key: 'movie', count: 1 },
    { key: 'other', count: 1 },
  ])
})
