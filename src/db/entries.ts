import type {
  ChaseRecord,
  LabelKind,
  LabelOptions,
  LabelRef,
  StepInfoEntry,
  StepNote,
  TimeInfoRound,
  UserLabel,
} from '@/types/record'
import { toMillis } from '@/utils/days'
import { isoText, readList, readObject } from './columns'

// Imports, other devices and the server send lists of any form. Behind this border every named member
// has its type; what has none is left out, and members of newer apps pass through.

/** The value in the form that its place asks for; undefined when it has none. */
type Read<V> = (value: unknown) => V | undefined
type Members<T> = { [M in keyof T]-?: Read<T[M]> }

const text: Read<string> = (value) => {
  if (typeof value === 'string') return value
  return typeof value === 'number' ? String(value) : undefined
}

const number: Read<number> = (value) => {
  const read = typeof value === 'string' && value.trim() ? Number(value) : value
  return typeof read === 'number' && Number.isFinite(read) ? read : undefined
}

const flag: Read<boolean> = (value) =>
  typeof value === 'boolean' ? value : value === 1 || undefined

const time: Read<string> = (value) =>
  typeof value === 'number' ? isoText(value) || undefined : text(value)

const timeOrNull: Read<string | null> = (value) => (value === null ? null : time(value))

const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

const list =
  <V>(read: Read<V>): Read<V[]> =>
  (value) =>
    Array.isArray(value) ? value.map(read).filter((entry) => entry !== undefined) : undefined

const counts: Read<Record<string, number>> = (value) =>
  isObject(value)
    ? Object.fromEntries(
        Object.entries(value).flatMap(([name, given]) => {
          const count = number(given)
          return count === undefined ? [] : [[name, count]]
        }),
      )
    : undefined

/**
 * Works on the value itself, which nobody else has yet: a long record has a hundred thousand steps.
 * What an entry cannot do without is added when it is missing.
 */
const object = <T extends object>(members: Members<T>, needed: Partial<T> = {}): Read<T> => {
  const reads = Object.entries<Read<unknown>>(members)
  const usual = Object.entries(needed)
  return (value) => {
    if (!isObject(value)) return undefined
    for (const [name, read] of reads) {
      const given = value[name]
      if (given === undefined) continue
      const member = read(given)
      if (member === undefined) delete value[name]
      else value[name] = member
    }
    for (const [name, member] of usual) value[name] ??= member
    // Every named member has just been read by its type.
    return value as T
  }
}

const note = object<StepNote>({ stepTitle: text, stepImages: list(text) })

const step = object<StepInfoEntry>(
  {
    step: number,
    time,
    stepSkip: list(number),
    stepTitle: text,
    stepImages: list(text),
    stepThumb: number,
  },
  { step: 0, time: '' },
)

const rule = object<NonNullable<ChaseRecord['rule']>>(
  { from: text, to: text, weekdays: list(number), perDay: number },
  { from: '', weekdays: [], perDay: 1 },
)

const round = object<TimeInfoRound>({
  stime: timeOrNull,
  etime: timeOrNull,
  total: number,
  unit: text,
  infinity: flag,
  stepInfo: list(step),
  stime_step: note,
  etime_step: note,
  stepTitle: text,
  chase: object<ChaseRecord>({ days: counts, rules: counts, rule, time: text }),
})

const label = object<LabelRef>(
  { id: text, label: text, content: text },
  { id: '', label: '', content: '' },
)

const member = object<{ id: string }>({ id: text }, { id: '' })

const options = object<LabelOptions>({
  // A newer app may have more kinds.
  type: (value) => text(value) as LabelKind | undefined,
  labelPriority: number,
  groupId: text,
  labelGroup: flag,
  groupOrder: number,
  priority: number,
  img: text,
  image: text,
  desc: text,
  source: text,
  relativeTypes: list(number),
})

/** The place of a round says which it is, so an odd one stays as an empty one. */
export const validRounds = (given: readonly unknown[]): TimeInfoRound[] =>
  given.map((entry) => round(entry) ?? {})

export const validLabels = (given: readonly unknown[]): LabelRef[] => list(label)(given) ?? []

export const validMembers = (given: readonly unknown[]): UserLabel['items'] =>
  list(member)(given) ?? []

/** The rounds in a JSON column, new ones at every call; so are the labels and the works of a list. */
export const readRounds = (column: string): TimeInfoRound[] =>
  column === '[]' ? [] : validRounds(readList(column))

const millis = (value: unknown): number => toMillis(time(value))

/** When a round began, ended and went on: milliseconds, 0 for none. */
export interface RoundTimes {
  stime: number
  etime: number
  stepInfo: { time: number }[]
}

/** The same rounds for who counts a whole record, which takes no more than their times. */
export const readRoundTimes = (column: string): RoundTimes[] =>
  readList(column).map((entry) => {
    const { stime, etime, stepInfo } = isObject(entry) ? entry : {}
    const steps = Array.isArray(stepInfo) ? stepInfo.filter(isObject) : []
    return {
      stime: millis(stime),
      etime: millis(etime),
      stepInfo: steps.map((given) => ({ time: millis(given.time) })),
    }
  })

export const readLabels = (column: string): LabelRef[] =>
  column === '[]' ? [] : validLabels(readList(column))

export const readMembers = (column: string): UserLabel['items'] =>
  column === '[]' ? [] : validMembers(readList(column))

export const readOptions = (column: string): LabelOptions => options(readObject(column)) ?? {}
