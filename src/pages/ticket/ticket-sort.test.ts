/*
 * Checks how tickets are put in order: reading prices and show times from loose text, choosing a
 * field by taps, and the sorting itself. Text that cannot be read must give null rather than 0 or
 * NaN, since the last test relies on such tickets being kept apart from those with a price.
 */
import { expect, test } from 'vitest'
import { t } from '@/i18n/i18n'
import { DEFAULT_TICKET_SORT } from '@/state/user-setting'
import type { Ticket } from '@/types/record'
import {
  buildTicketSortSheetConfig,
  isDefaultTicketSort,
  parseTicketPrice,
  parseTicketTimestamp,
  selectTicketSortField,
  sortTickets,
} from './ticket-sort'

// Signs and codes are removed at the two ends only, so '45元/张' keeps its unit and is no number.
test.each([
  ['¥45', 45],
  ['RMB 45.5元', 45.5],
  ['US$12', 12],
  ['hkd ￥ 1,280', 1280],
  ['1，280 TWD', 1280],
  ['.5', 0.5],
  ['45元/张', null],
  ['免费', null],
  ['', null],
  [38, 38],
  [Number.NaN, null],
])('the price %j is %j', (text, price) => {
  expect(parseTicketPrice(text)).toBe(price)
})

// Months count from 0 in Date, so 4 is May. A day alone is expected in UTC, a day with a time in
// the local zone.
test.each([
  ['2024/5/1 19:30', new Date(2024, 4, 1, 19, 30).getTime()],
  ['2024-05-01T19:30', new Date(2024, 4, 1, 19, 30).getTime()],
  ['2024.5.1', Date.UTC(2024, 4, 1)],
  ['2024-5-1 9:05:10', new Date(2024, 4, 1, 9, 5, 10).getTime()],
  [' 1714563000000 ', 1714563000000],
  [new Date(5), 5],
  [new Date(Number.NaN), null],
  ['some day', null],
  [undefined, null],
])('the show time %j is %j', (text, time) => {
  expect(parseTicketTimestamp(text)).toBe(time)
})

test('a tap on the field in use turns the order round, another field begins anew', () => {
  // No sort at all stands for the default, newest first, so the first tap on its field gives 'asc'
  // and the second leads back to the default.
  const once = selectTicketSortField(undefined, 'createdAt')
  expect(once).toEqual({ field: 'createdAt', order: 'asc' })
  expect(isDefaultTicketSort(selectTicketSortField(once, 'createdAt'))).toBe(true)
  const byPrice = selectTicketSortField(once, 'price')
  expect(byPrice).toEqual({ field: 'price', order: 'desc' })
  // 'cinema' is no field to sort by, so the choice stays as it was.
  expect(selectTicketSortField(byPrice, 'cinema')).toEqual(byPrice)
  const { selectedIndex, options } = buildTicketSortSheetConfig(byPrice, t)
  expect([selectedIndex, ...options.map(({ rightIcon }) => rightIcon)]).toEqual([
    2,
    undefined,
    undefined,
    'sort-descending',
  ])
})

const ticket = (id: string, added: number, price?: string): Pick<Ticket, 'id'> & Ticket => ({
  id,
  owner: '',
  type: 2,
  ticketTime: { price },
  info: {},
  detail: {},
  item: {},
  createdAt: new Date(added),
})

test('tickets without a price come last in both orders, equal ones by their age', () => {
  // 'old' and 'new' both cost 45 although written differently, so their age has to decide, the
  // newer first even in ascending order.
  const tickets = [ticket('none', 9), ticket('old', 1, '45'), ticket('new', 2, '¥45')]
  tickets.push(ticket('dear', 0, '1,280'), ticket('newest none', 10, '?'))
  const ids = (sort: unknown) => sortTickets(tickets, sort).map(({ id }) => id)
  expect(ids({ field: 'price', order: 'asc' })).toEqual([
    'new',
    'old',
    'dear',
    'newest none',
    'none',
  ])
  // An unknown order falls back to descending, which puts 1,280 first.
  expect(ids({ field: 'price', order: 'up' })[0]).toBe('dear')
  expect(ids(DEFAULT_TICKET_SORT)).toEqual(['newest none', 'none', 'new', 'old', 'dear'])
  // The list passed in must keep its own order.
  expect(tickets[0]?.id).toBe('none')
})
