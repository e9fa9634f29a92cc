/*
 * Checks the way of a ticket through its form: filled from a recognised photo or a stored ticket,
 * tested for what is missing, and turned back into what is stored. The cases start from NEW_TICKET
 * or STORED and compare whole results, so a field that changes unasked fails them too. The last
 * test covers the wheels on which row and seat are chosen.
 */
import { expect, test } from 'vitest'
import type { MovieTicketRecognition } from '@/types/recognition'
import type { Ticket } from '@/types/record'
import { changesOf, formOf, missingIn, NEW_TICKET, storedForm, withScanned } from './ticket-form'
import { placeOnWheel } from './wheel-options'

const scanned = (prefillData: MovieTicketRecognition) =>
  withScanned(NEW_TICKET, { prefillData, ossUrl: '' })

// Half a format is completed from DEFAULT_FORMAT, a price of 0 counts as none, and a row without a
// seat is dropped. A time needs a year of four digits and must also be readable: the one with 年
// passes the first check and fails the second.
test.each<[MovieTicketRecognition, object]>([
  [{ movieLanguage: '粤语' }, { format: { language: '粤语', type: '2D' } }],
  [{ movieType: '激光2D' }, { format: { language: '普通话', type: '激光2D' } }],
  [{ price: 0 }, { price: '' }],
  [
    { price: 45.5, hall: '3号厅' },
    { price: '45.5', hall: '3号厅' },
  ],
  [{ row: '07', seat: '012' }, { seat: { row: '7', seat: '12' } }],
  [{ row: '7' }, { seat: null }],
  [{ time: '2024-05-03 19:05' }, { time: '2024-05-03 19:05' }],
  [{ time: '2024年05月03日 19:05' }, { time: '' }],
  [{ time: '05-03 19:05' }, { time: '' }],
])('of the recognised %j the form takes %j', (prefill, part) => {
  expect(scanned(prefill)).toEqual({ ...NEW_TICKET, ...part })
})

test('the photo of a ticket that was not recognised is in the form', () => {
  const ossUrl = 'https://images.example/ticket/a.jpg'
  expect(withScanned(NEW_TICKET, { prefillData: {}, ossUrl })).toEqual({
    ...NEW_TICKET,
    photo: ossUrl,
  })
})

const STORED: Ticket = {
  id: 't',
  owner: 'me',
  type: 2,
  // As another version may have written it.
  ticketTime: { cinema: 'A', bgColor: '#ff3b30', date: '2024-05-03T11:05:00.000Z' },
  info: { row: '5', seat: '12' },
  detail: {},
  item: { id: 'film' },
  createdAt: new Date(0),
}

test('a form puts only what was changed in it into the ticket that is stored by then', () => {
  const opened = formOf(STORED)
  // Both sides pass through storedForm, so the lower-case colour and the absent fields of STORED
  // do not count as changes.
  expect(changesOf(opened, opened)(STORED)).toEqual({})

  // The hall was added after the form was opened; it must survive because only the cinema differs
  // between the two forms.
  const elsewhere = { ...STORED, ticketTime: { ...STORED.ticketTime, hall: '3' } }
  const typed = { ...opened, cinema: 'B' }
  expect(changesOf(opened, typed)(elsewhere)).toEqual({
    ticketTime: { ...elsewhere.ticketTime, cinema: 'B' },
  })
  // Only the seat differs, 12 to 13, yet row 5 is written with it over the stored row 9.
  const moved = { ...opened, seat: { row: '5', seat: '13' } }
  expect(changesOf(opened, moved)({ ...STORED, info: { row: '9', seat: '1' } })).toEqual({
    info: { row: '5', seat: '13' },
  })
})

test('the first thing that is missing is asked for, and the rest is stored empty', () => {
  // A copy, because Object.assign below changes the form in place and NEW_TICKET is shared by the
  // tests.
  const form = { ...NEW_TICKET }
  const asked: (string | undefined)[] = [missingIn(form)]
  for (const part of [
    { film: { id: 'film' } },
    { cinema: 'A' },
    { seat: { row: '1', seat: '2' } },
    { time: '2024-05-03T11:05:00.000Z' },
  ]) {
    asked.push(missingIn(Object.assign(form, part)))
  }
  expect(asked).toEqual(['请选择影片', '请输入影院', '请选择座位', '请选择观影时间', undefined])
  // Compared as text because toEqual would overlook a changed order of the members.
  expect(JSON.stringify(storedForm(form).ticketTime)).toBe(
    '{"date":"2024-05-03T11:05:00.000Z","cinema":"A","hall":"","price":"","bgColor":"#FF3B30",' +
      '"bgType":"cover","movieType":"","movieLanguage":""}',
  )
})

test('a wheel stands on what is set, also when it does not offer that', () => {
  const options = ['A', '7'].map((value) => ({ value, label: `${value}排` }))
  // '07' is not offered as it stands, but without its zero it is, so the options stay as they
  // were.
  expect(placeOnWheel(options, '07')).toEqual({ options, value: '7' })
  const { options: offered, value } = placeOnWheel(options, 'VIP2')
  expect([value, ...offered.map((option) => option.value)]).toEqual(['VIP2', 'VIP2', 'A', '7'])
})
