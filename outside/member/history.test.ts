import { expect, it } from 'vitest'
import { marksUntil } from './history.js'

it('is a life that could be lived', () => {
  const marks = marksUntil(60)
  const done = marks.filter(({ status }) => status === 'done')
  const days = (time: number) => new Date(time).toISOString().slice(0, 10)
  expect(done.filter(({ work, time }) => days(time) < work.date)).toEqual([])

  // Nobody begins or wishes for what is finished, and the first time comes before the second.
  const first = new Map(done.filter(({ again }) => !again).map((mark) => [mark.work, mark.time]))
  const odd = marks.filter(({ work, status, time, again }) => {
    const finished = first.get(work) ?? Number.POSITIVE_INFINITY
    return again ? time <= finished : status !== 'done' && time >= finished
  })
  expect(odd).toEqual([])
})

it('brings something new with every day and changes nothing of before', () => {
  for (let day = 1; day < 40; day++) {
    const before = marksUntil(day - 1)
    const now = marksUntil(day)
    expect(now.length).toBeGreaterThan(before.length)
    expect(now.slice(-before.length)).toEqual(before)
  }
})
