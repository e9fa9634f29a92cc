import { COMMON } from '@/constants/common'
import { builtKey, type Translate } from '@/i18n/i18n'
import { getStepSkipText } from '@/i18n/phrases'
import { type ColorTriple, convertColor } from '@/theme/type-colors'
import type { ItemType } from '@/types/item'
import type { SimpleUserItem, TimeInfoRound } from '@/types/record'
import { dayNumber, formatDateKey, toMillis } from '@/utils/days'
import { getKeyByMode } from '@/utils/item-types'
import { compare } from '@/utils/lists'
import { getStepInfo } from '@/utils/steps'

/** What the calendar reads of a work. */
export interface DatedWork {
  type: ItemType
  stime: string
  etime: string
  timeInfo: readonly (TimeInfoRound | null)[]
  shua: number
}

/** A start, a completion or a step of a work, with everything known of the work. */
export type CalendarEvent<W extends DatedWork = SimpleUserItem> = W & {
  /** Milliseconds. */
  ts: number
  dateKey: string
  desc: string
  /** Of an earlier round its place in the record's list; else the number of rounds. */
  shua: number
}

const secondOf = (time: number): number => Math.floor(time / 1000)

/** The words of an item type, looked up once for all its events. */
function wordsOf(type: ItemType, t: Translate) {
  const key = getKeyByMode(type)
  const verb = key === 'all' ? '' : t(builtKey(`record_${key}`))
  const action = t([builtKey(`record_${key}_action`), 'record_progress_current'])
  return {
    start: t('record_start') + verb,
    complete: t('record_complete') + verb,
    step: action + t('record_gap'),
    unit: t([builtKey(`record_unit_default_${key}`), 'record_unit_default']),
  }
}

type Words = ReturnType<typeof wordsOf>

/** Everything that happened from `startTs` to `endTs`, both included, newest first. */
export function buildYearEvents<W extends DatedWork>(
  items: readonly W[],
  startTs: number,
  endTs: number,
  t: Translate,
): CalendarEvent<W>[] {
  const own: CalendarEvent<W>[] = []
  const ofRounds: CalendarEvent<W>[] = []
  const words = new Map<ItemType, Words>()
  const isInRange = (time: number) => time !== 0 && time >= startTs && time <= endTs

  for (const item of items) {
    const says = words.get(item.type) ?? wordsOf(item.type, t)
    words.set(item.type, says)
    const event = (ts: number, desc: string, shua = item.shua): CalendarEvent<W> => ({
      ...item,
      ts,
      dateKey: formatDateKey(ts),
      desc,
      shua,
    })
    const start = toMillis(item.stime)
    const end = toMillis(item.etime)
    if (isInRange(end)) own.push(event(end, says.complete))
    // What was begun and finished on one day only counts as finished.
    const sameDay = isInRange(end) && isInRange(start) && dayNumber(start) === dayNumber(end)
    if (isInRange(start) && !sameDay) own.push(event(start, says.start))

    for (const [index, round] of item.timeInfo.entries()) {
      if (!round) continue
      const shua = index || item.shua
      const began = toMillis(round.stime)
      const ended = toMillis(round.etime)
      if (isInRange(ended) && secondOf(ended) !== secondOf(end)) {
        ofRounds.push(event(ended, says.complete, shua))
      }
      if (
        isInRange(began) &&
        secondOf(began) !== secondOf(start) &&
        !(ended && dayNumber(began) === dayNumber(ended))
      ) {
        ofRounds.push(event(began, says.start, shua))
      }
      const steps = Array.isArray(round.stepInfo) ? round.stepInfo : []
      for (const [stepIndex, { time, stepSkip }] of steps.entries()) {
        const ts = toMillis(time)
        if (!isInRange(ts)) continue
        const place = getStepInfo(steps, stepIndex) + (round.unit || says.unit)
        ofRounds.push(event(ts, says.step + place + getStepSkipText(stepSkip), shua))
      }
    }
  }
  return [...own, ...ofRounds].sort((a, b) => compare(b.ts, a.ts))
}

const NOTE_COLOR = '#3F618F'

/** The colour of an event by its type; empty for a type without one. */
export function getDotColor(type: number, colors: readonly ColorTriple[], dark = false): string {
  if (type === COMMON.FEED) return NOTE_COLOR
  if (type === COMMON.IMPRESSION) return dark ? 'white' : 'black'
  return convertColor(colors[type - 1] ?? [])
}
