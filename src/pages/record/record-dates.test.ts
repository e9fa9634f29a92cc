import { expect, test } from 'vitest'
import type { Stage } from '@/types/item'
import {
  applyDateConfirm,
  datesToSave,
  type PickedDate,
  type RecordDates,
  resolvePickerInitialDate,
} from './record-dates'

const day = (date: number, hour = 12) => new Date(2024, 0, date, hour)
const D5 = day(5)
const D5_LATE = day(5, 23)
const D9 = day(9)

const dates = (stime: PickedDate | null, etime: PickedDate | null): RecordDates => ({
  stime,
  etime,
})

test.each<[Stage, RecordDates, 'stime' | 'etime', PickedDate, RecordDates]>([
  ['doing', dates(null, null), 'stime', D5, dates(D5, null)],
  ['doing', dates(D5, D9), 'stime', -1, dates(-1, D9)],
  ['done', dates(D5, D9), 'stime', -1, dates(null, -1)],
  ['done', dates(D5, D9), 'etime', -1, dates(null, -1)],
  ['done', dates(null, -1), 'stime', D5, dates(D5, D5)],
  ['done', dates(null, D5), 'stime', D9, dates(D9, D9)],
  ['done', dates(null, D5), 'stime', D5_LATE, dates(D5_LATE, D5)],
  ['done', dates(null, null), 'stime', D5, dates(D5, null)],
  ['done', dates(-1, null), 'etime', D5, dates(null, D5)],
  ['done', dates(D9, null), 'etime', D5, dates(D5, D5)],
  ['done', dates(D5, null), 'etime', D9, dates(D5, D9)],
  ['todo', dates(null, D9), 'stime', D5, dates(D5, D9)],
])('%s with %o and %s %s gives %o', (status, before, key, value, after) => {
  expect(applyDateConfirm(before, value, key, status)).toEqual(after)
})

const NONE = { stime: null, etime: null }
const ARCHIVED = { ...NONE, status: 1 as const }

test.each<[Stage, RecordDates, ReturnType<typeof datesToSave>]>([
  ['todo', dates(D5, D9), NONE],
  ['doing', dates(null, D9), null],
  ['doing', dates(-1, null), ARCHIVED],
  ['doing', dates(D5, D9), { stime: D5, etime: null }],
  ['done', dates(D5, null), null],
  ['done', dates(null, -1), ARCHIVED],
  ['done', dates(null, D9), { stime: D9, etime: D9 }],
  ['done', dates(D5_LATE, D5), { stime: D5_LATE, etime: D5 }],
  // Picked under another status.
  ['done', dates(D9, D5), { stime: D5, etime: D5 }],
])('%s saves %o as %o', (status, picked, saved) => {
  expect(datesToSave(picked, status)).toEqual(saved)
})

test('the picker opens at the first date that there is', () => {
  expect(resolvePickerInitialDate(null, D9)).toEqual(D9)
  expect(resolvePickerInitialDate(D5, D9)).toEqual(D5)
  expect(Date.now() - resolvePickerInitialDate(-1, null).getTime()).toBeLessThan(1000)
})
