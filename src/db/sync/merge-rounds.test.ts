import { afterEach, expect, test, vi } from 'vitest'
import type { StepInfoEntry, TimeInfoRound } from '@/types/record'
import { toMillis } from '@/utils/days'
import {
  addTitledStep,
  editPoint,
  finishRound,
  getNewTmByStep,
  lastStep,
  startRound,
} from '@/utils/rounds'
import { mergeRounds } from './merge-rounds'

afterEach(() => {
  vi.useRealTimers()
})

/** Times are days of one month. */
const day = (number: number): string => new Date(Date.UTC(2024, 4, number)).toISOString()

const step = (reached: number, on: number, more?: Partial<StepInfoEntry>): StepInfoEntry => ({
  step: reached,
  time: day(on),
  ...more,
})

const round = (from: number, to: number | null, more?: Partial<TimeInfoRound>): TimeInfoRound => ({
  stime: day(from),
  etime: to === null ? null : day(to),
  ...more,
})

const reading = round(1, null, { total: 300, stepInfo: [step(50, 1)] })
const read = round(1, 9, { total: 300, stepInfo: [step(50, 1), step(300, 9)] })
const podcast = (...stepInfo: StepInfoEntry[]) => [round(1, null, { infinity: true, stepInfo })]

interface Case {
  name: string
  base: TimeInfoRound[]
  mine: TimeInfoRound[]
  theirs: TimeInfoRound[]
  merged: TimeInfoRound[]
}

const at = (hour: number, more?: Partial<TimeInfoRound>): TimeInfoRound => {
  const time = new Date(2024, 4, 20, hour).toISOString()
  return { stime: time, etime: time, ...more }
}

const CASES: Case[] = [
  {
    name: 'a viewing that both have entered, an hour apart',
    base: [],
    mine: [at(13)],
    theirs: [at(12)],
    merged: [at(12)],
  },
  {
    name: 'two viewings of a day, of which one has more to tell',
    base: [],
    mine: [at(13)],
    theirs: [at(12, { total: 300 })],
    merged: [at(13), at(12, { total: 300 })],
  },
  {
    name: 'finished here, its start corrected there',
    base: [round(2, null)],
    mine: [round(2, 9)],
    theirs: [round(1, null)],
    merged: [round(1, 9)],
  },
  {
    name: 'a step on each, by how far they come',
    base: [reading],
    mine: [{ ...reading, stepInfo: [step(50, 1), step(120, 3)] }],
    theirs: [{ ...reading, stepInfo: [step(50, 1), step(80, 4), step(150, 5)] }],
    merged: [{ ...reading, stepInfo: [step(50, 1), step(80, 4), step(120, 3), step(150, 5)] }],
  },
  {
    name: 'the same page on both, with what each has noted',
    base: [reading],
    mine: [{ ...reading, stepInfo: [step(50, 1), step(90, 4, { stepTitle: 'Sad' })] }],
    theirs: [{ ...reading, stepInfo: [step(50, 1), step(90, 3, { stepThumb: 40 })] }],
    merged: [
      {
        ...reading,
        stepInfo: [step(50, 1), step(90, 3, { stepTitle: 'Sad', stepThumb: 40 })],
      },
    ],
  },
  {
    name: 'two episodes of a podcast, each counted as the second',
    base: podcast(step(1, 1)),
    mine: podcast(step(1, 1), step(2, 2, { stepTitle: 'A' }), step(3, 4, { stepTitle: 'C' })),
    theirs: podcast(step(1, 1), step(2, 3, { stepTitle: 'B' })),
    merged: podcast(
      step(1, 1),
      step(2, 2, { stepTitle: 'A' }),
      step(3, 3, { stepTitle: 'B' }),
      step(4, 4, { stepTitle: 'C' }),
    ),
  },
  {
    name: 'a third episode of a podcast here, while another one became the second there',
    base: podcast(step(1, 1), step(2, 3, { stepTitle: 'B' })),
    mine: podcast(step(1, 1), step(2, 3, { stepTitle: 'B' }), step(3, 4, { stepTitle: 'C' })),
    theirs: podcast(step(1, 1), step(2, 2, { stepTitle: 'A' }), step(3, 3, { stepTitle: 'B' })),
    merged: podcast(
      step(1, 1),
      step(2, 2, { stepTitle: 'A' }),
      step(3, 3, { stepTitle: 'B' }),
      step(4, 4, { stepTitle: 'C' }),
    ),
  },
  {
    name: 'the count of a podcast corrected here, a word for a step there',
    base: podcast(step(3, 1)),
    mine: podcast(step(3, 1), step(6, 2), step(5, 3)),
    theirs: podcast(step(3, 1, { stepTitle: 'Good' })),
    merged: podcast(step(3, 1, { stepTitle: 'Good' }), step(6, 2), step(5, 3)),
  },
  {
    name: 'one of two steps of the same minute taken out here, a word for the other one there',
    base: [{ ...reading, stepInfo: [step(50, 1), step(60, 1)] }],
    mine: [{ ...reading, stepInfo: [step(50, 1)] }],
    theirs: [{ ...reading, stepInfo: [step(50, 1, { stepTitle: 'Good' }), step(60, 1)] }],
    merged: [{ ...reading, stepInfo: [step(50, 1, { stepTitle: 'Good' })] }],
  },
  {
    name: 'a step before the last one there, marked later, while the last one gets a word here',
    base: [{ ...reading, stepInfo: [step(3, 1), step(5, 2)] }],
    mine: [{ ...reading, stepInfo: [step(3, 1), step(5, 2, { stepTitle: 'Good' })] }],
    theirs: [{ ...reading, stepInfo: [step(3, 1), step(4, 3), step(5, 2)] }],
    merged: [{ ...reading, stepInfo: [step(3, 1), step(4, 3), step(5, 2, { stepTitle: 'Good' })] }],
  },
  {
    name: 'begun and ended here, begun later there',
    base: [{ chase: {} }],
    mine: [round(1, 5, { chase: {} })],
    theirs: [round(7, null, { chase: {} })],
    merged: [round(1, 5, { chase: {} })],
  },
  {
    name: 'ended here, its start moved behind that there',
    base: [round(1, null)],
    mine: [round(1, 5)],
    theirs: [round(7, null)],
    merged: [round(1, 5)],
  },
  {
    name: 'an earlier step comes late, while the round is finished here',
    base: [{ ...reading, stepInfo: [step(50, 1), step(90, 3)] }],
    mine: [round(1, 4, { total: 300, stepInfo: [step(50, 1), step(90, 3)] })],
    theirs: [{ ...reading, stepInfo: [step(50, 1), step(70, 2), step(90, 3)] }],
    merged: [round(1, 4, { total: 300, stepInfo: [step(50, 1), step(70, 2), step(90, 3)] })],
  },
  {
    name: 'the same steps on both, in another order',
    base: [],
    mine: [{ ...reading, stepInfo: [step(90, 3), step(50, 1)] }],
    theirs: [{ ...reading, stepInfo: [step(50, 1), step(90, 3)] }],
    merged: [{ ...reading, stepInfo: [step(50, 1), step(90, 3)] }],
  },
  {
    name: 'a step taken out here, another one edited and one added there',
    base: [{ ...reading, stepInfo: [step(50, 1), step(60, 2)] }],
    mine: [{ ...reading, stepInfo: [step(60, 2)] }],
    theirs: [{ ...reading, stepInfo: [step(50, 1), step(60, 3), step(70, 4)] }],
    merged: [{ ...reading, stepInfo: [step(60, 3), step(70, 4)] }],
  },
  {
    name: 'finished and begun again here, a step there',
    base: [reading],
    mine: [round(10, null), read],
    theirs: [{ ...reading, stepInfo: [step(50, 1), step(100, 5)] }],
    merged: [round(10, null), { ...read, stepInfo: [step(50, 1), step(100, 5), step(300, 9)] }],
  },
  {
    name: 'begun again on both: one round',
    base: [read],
    mine: [round(13, null, { stepInfo: [step(20, 13)] }), read],
    theirs: [round(12, 14, { stepInfo: [step(30, 13)] }), read],
    merged: [round(12, 14, { stepInfo: [step(20, 13), step(30, 13)] }), read],
  },
  {
    name: 'seen on two evenings, each noted elsewhere',
    base: [],
    mine: [round(3, 3)],
    theirs: [round(8, 8), round(1, 1)],
    merged: [round(8, 8), round(3, 3), round(1, 1)],
  },
  {
    name: 'begun on one, read twice on the other',
    base: [],
    mine: [round(1, null)],
    theirs: [round(15, null), round(3, 9)],
    merged: [round(15, null), round(1, 9)],
  },
  {
    name: 'deleted here, a step there: the step stays',
    base: [reading],
    mine: [],
    theirs: [{ ...reading, stepInfo: [step(50, 1), step(100, 5)] }],
    merged: [{ ...reading, stepInfo: [step(100, 5)] }],
  },
  {
    name: 'an older round deleted here, begun again there',
    base: [read, round(-9, -5)],
    mine: [read],
    theirs: [round(12, null), read, round(-9, -5)],
    merged: [round(12, null), read],
  },
  {
    name: 'a text and a picture for the same step on each',
    base: [{ ...reading, stepInfo: [step(50, 1, { stepTitle: 'Sad\n\nWhy?' })] }],
    mine: [
      {
        ...reading,
        stepInfo: [step(50, 1, { stepTitle: 'Sad!\n\nWhy?\nSad!', stepImages: ['a'] })],
      },
    ],
    theirs: [
      {
        ...reading,
        stepInfo: [step(50, 1, { stepTitle: 'Sad\n\nWhy?\nEnd', stepImages: ['b'] })],
      },
    ],
    merged: [
      {
        ...reading,
        stepInfo: [step(50, 1, { stepTitle: 'Sad!\n\nWhy?\nSad!\nEnd', stepImages: ['a', 'b'] })],
      },
    ],
  },
  {
    name: 'deleted here, a text for its start and its old step there: both texts stay',
    base: [{ ...read, stime_step: { stepTitle: 'Old' } }],
    mine: [],
    theirs: [
      {
        ...read,
        stepInfo: [step(50, 1, { stepImages: ['a'] }), step(300, 9)],
        stime_step: { stepTitle: 'Old\nNew' },
      },
    ],
    merged: [
      { ...read, stepInfo: [step(50, 1, { stepImages: ['a'] })], stime_step: { stepTitle: 'New' } },
    ],
  },
  {
    name: 'a text for the start on each',
    base: [reading],
    mine: [{ ...reading, stime_step: { stepTitle: 'A' } }],
    theirs: [{ ...reading, stime_step: { stepTitle: 'B', stepImages: ['b'] } }],
    merged: [{ ...reading, stime_step: { stepTitle: 'A\nB', stepImages: ['b'] } }],
  },
  {
    name: 'another count here, a tracked day there',
    base: [{ ...reading, chase: { days: { a: 1 } } }],
    mine: [{ ...reading, total: 100, unit: '%', chase: { days: { a: 1, b: 2 } } }],
    theirs: [{ ...reading, chase: { days: { a: 0 }, time: '20:00' } }],
    merged: [{ ...reading, total: 100, unit: '%', chase: { days: { a: 0, b: 2 }, time: '20:00' } }],
  },
]

test.each(CASES)('$name', ({ base, mine, theirs, merged }) => {
  expect(mergeRounds(base, mine, theirs)).toEqual(merged)
  expect(mergeRounds(base, theirs, mine)).toEqual(merged)
})

/** Nothing, null and empty values all say "unset". */
const setMembers = (rounds: TimeInfoRound[]): unknown =>
  JSON.parse(JSON.stringify(rounds), (_name, value: unknown) =>
    value === null || value === '' || String(value) === '' ? undefined : value,
  )

const KINDS = [
  { name: 'a series', total: 60, infinity: false },
  { name: 'a podcast', total: 0, infinity: true },
]

test.each(KINDS)(
  'what three devices enter for $name stays, in whatever order they sync',
  ({ total, infinity }) => {
    vi.useFakeTimers()
    for (let seed = 1; seed <= 100; seed += 1) {
      let state = seed
      const below = (limit: number): number => {
        state = (state * 48271) % 2147483647
        return state % limit
      }
      let server: TimeInfoRound[] = [{ total, infinity, stepInfo: [] }]
      const devices = [0, 1, 2].map(() => ({ before: server, rounds: server }))
      const sync = (device: (typeof devices)[number]) => {
        const { before, rounds } = device
        if (rounds !== before) {
          const merged = mergeRounds(before, rounds, server)
          const others = mergeRounds(before, server, rounds)
          expect([seed, setMembers(others)]).toEqual([seed, setMembers(merged)])
          const again = mergeRounds(before, merged, server)
          expect([seed, setMembers(again)]).toEqual([seed, setMembers(merged)])
          server = merged
        }
        device.before = server
        device.rounds = server
      }
      const entered: string[] = []
      let furthest = 0
      for (let hour = 1; hour < 16; hour += 1) {
        vi.setSystemTime(Date.UTC(2024, 4, 1, hour))
        const device = devices[below(3)]
        const [current] = device.rounds
        const steps = current.stepInfo ?? []
        const word = `word ${hour}`
        const action = below(8)
        if (action < 2) sync(device)
        else if (action === 2 && !current.stime) device.rounds = startRound(device.rounds)
        else if (action === 3 && !current.etime) device.rounds = finishRound(device.rounds)
        else if (action > 5 && steps.length > 0) {
          const stepIndex = below(steps.length)
          const { time, stepTitle, stepImages = [] } = steps[stepIndex]
          const change = { time, stepTitle: stepTitle ?? '', stepImages: [...stepImages, word] }
          device.rounds = editPoint(device.rounds, { type: 'step', index: 0, stepIndex }, change)
          entered.push(word)
        } else if (infinity) {
          device.rounds = addTitledStep(device.rounds, word)
          entered.push(word)
        } else if (!current.etime) {
          furthest = Math.max(furthest, lastStep(current) + 1 + below(3))
          device.rounds = getNewTmByStep(device.rounds, Math.max(lastStep(current) + 1, furthest))
        }
      }
      for (const device of [...devices, ...devices]) sync(device)

      const [{ stime, etime, stepInfo = [] }, ...others] = server
      const found = stepInfo.flatMap(({ stepTitle, stepImages = [] }) => [stepTitle, ...stepImages])
      const numbers = stepInfo.map(({ step }) => step)
      expect([seed, others, found.filter(Boolean).sort()]).toEqual([seed, [], entered.sort()])
      expect([seed, numbers]).toEqual([seed, [...new Set(numbers)].sort((a, b) => a - b)])
      if (!infinity) expect([seed, lastStep(server[0])]).toEqual([seed, furthest])
      if (etime) expect(toMillis(stime)).toBeLessThanOrEqual(toMillis(etime))
    }
  },
)
