import { COMMON } from '@/constants/common'
import type { ItemStatus, Stage } from '@/types/item'
import { type DateInput, dayNumber, toMillis } from '@/utils/days'

export type DateField = 'stime' | 'etime'

/** -1 says that the date is forgotten. */
export type PickedDate = Date | -1

export type RecordDates = Record<DateField, PickedDate | null>

export const isValidDateValue = (value: DateInput): value is Exclude<DateInput, null | undefined> =>
  value !== -1 && toMillis(value) !== 0

const dateOrNull = (date: PickedDate | null): Date | null =>
  date instanceof Date && isValidDateValue(date) ? date : null

/** Only dates that are known can be compared. */
function isLaterDay(date: PickedDate | null, other: PickedDate | null): boolean {
  const [day, otherDay] = [dateOrNull(date), dateOrNull(other)]
  return day !== null && otherDay !== null && dayNumber(day) > dayNumber(otherDay)
}

/** What the date picker opens at. */
export function resolvePickerInitialDate(value: DateInput, fallback: DateInput = null): Date {
  const start = [value, fallback].find(isValidDateValue)
  return start === undefined ? new Date() : new Date(toMillis(start))
}

/** The dates after one was picked: a work is never finished on a day before its start. */
export function applyDateConfirm(
  dates: RecordDates,
  value: PickedDate,
  key: DateField,
  stage: Stage,
): RecordDates {
  const { stime, etime } = dates
  if (stage === 'doing') return { stime: value, etime }
  if (stage === 'todo') return { ...dates, [key]: value }
  if (value === -1) return { stime: null, etime: -1 }
  if (key === 'etime') {
    if (stime === -1) return { stime: null, etime: value }
    return { stime: isLaterDay(stime, value) ? value : stime, etime: value }
  }
  return { stime: value, etime: etime === -1 || isLaterDay(value, etime) ? value : etime }
}

export interface SavedDates {
  stime: Date | null
  etime: Date | null
  /** Of a work whose dates are forgotten. */
  status?: ItemStatus
}

/** The dates that a new record gets; null while one is missing. */
export function datesToSave({ stime, etime }: RecordDates, stage: Stage): SavedDates | null {
  if (stage === 'todo') return { stime: null, etime: null }
  const decisive = stage === 'doing' ? stime : etime
  if (decisive === -1) return { stime: null, etime: null, status: COMMON.ARCHIVE }
  const date = dateOrNull(decisive)
  if (!date) return null
  if (stage === 'doing') return { stime: date, etime: null }
  const start = dateOrNull(stime)
  return { stime: start && !isLaterDay(start, date) ? start : date, etime: date }
}
