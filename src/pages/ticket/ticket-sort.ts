/*
 * Sorts tickets by the time they were added, their show time or their price, and describes that
 * choice for the sheet and its icon. The shared sort helpers do the ordering and the handling of
 * taps; what is particular to tickets is turning stored values into numbers. Each value ends as a
 * finite number or null, and null means that it cannot be placed. Sorts come in as unknown and are
 * normalised before use.
 */
import type { Translate } from '@/i18n/i18n'
import {
  normalizeTicketSort,
  TICKET_SORT_FIELDS,
  type TicketSort,
  type TicketSortField,
} from '@/state/user-setting'
import type { Ticket } from '@/types/record'
import { isOffCalendar } from '@/utils/days'
import { chooseSortField, isUsualSort, sortByPlace, sortIcon, sortSheet } from '@/utils/sorts'

type SortedTicket = Pick<Ticket, 'createdAt' | 'ticketTime'>

/**
 * The satisfies clause makes a new sort field without a label and icon fail to compile.
 */
const LOOKS = {
  createdAt: { label: 'ticket_sort_created_at', icon: 'clock-outline' },
  ticketDate: { label: 'ticket_sort_ticket_date', icon: 'calendar-clock' },
  price: { label: 'ticket_sort_price', icon: 'cash' },
} as const satisfies Record<TicketSortField, object>

export const isDefaultTicketSort = (sort: unknown) => isUsualSort(TICKET_SORT_FIELDS, sort)

export const selectTicketSortField = (sort: unknown, field: unknown): TicketSort =>
  chooseSortField(TICKET_SORT_FIELDS, sort, field)

export const getTicketSortIconName = (sort: unknown) => sortIcon(normalizeTicketSort(sort))

export const buildTicketSortSheetConfig = (sort: unknown, t: Translate) =>
  sortSheet(TICKET_SORT_FIELDS, sort, (field) => ({
    label: t(LOOKS[field].label),
    icon: LOOKS[field].icon,
  }))

const finite = (number: number): number | null => (Number.isFinite(number) ? number : null)

/**
 * Date.parse gives NaN for what it cannot read, and finite turns that into null.
 */
const parse = (date: string): number | null =>
  isOffCalendar(date) ? null : finite(Date.parse(date))

/**
 * The last group keeps its colons: '9:05:10' gives the hour '9' and the rest ':05:10', so only the
 * hour needs padding.
 */
const LOOSE_DATE = /^(\d{4})[-/.](\d{1,2})[-/.](\d{1,2})(?:\s+(\d{1,2})(:\d{2}(?::\d{2})?))?$/

/** The moment that a ticket's date stands for; a day alone begins in UTC, a time is a local one. */
export function parseTicketTimestamp(value: unknown): number | null {
  if (value instanceof Date) return finite(value.getTime())
  if (typeof value === 'number') return finite(value)
  const text = typeof value === 'string' ? value.trim() : ''
  if (text === '') return null
  // Digits alone count as milliseconds and are taken before any date form is tried.
  if (/^-?\d+$/.test(text)) return finite(Number(text))
  const [, year, month, day, hour, rest] = LOOSE_DATE.exec(text) ?? []
  // Other shapes, such as '2024-05-01T19:30', go to the parser unchanged.
  if (!year || !month || !day) return parse(text)
  const date = `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`
  // Rebuilt in ISO form, which needs two digits: '2024-5-1 9:05:10' becomes '2024-05-01T09:05:10'.
  return parse(hour ? `${date}T${hour.padStart(2, '0')}${rest}` : date)
}

const SIGN = '[¥￥$€£₩]'
const CODE = 'rmb|cny|usd|hkd|twd|eur|gbp|jpy'
/**
 * The short hk, us and nt go only together with a sign: 'US$12' becomes '12', but 'US12' stays and
 * is no price.
 */
const LEADING = new RegExp(`^(?:(?:${CODE}|hk|us|nt)?${SIGN}|${CODE})+`, 'i')
const TRAILING = new RegExp(`(?:${SIGN}|${CODE}|[元块塊圆圓円])+$`, 'i')

/** The number in a price as people write it. */
export function parseTicketPrice(value: unknown): number | null {
  if (typeof value === 'number') return finite(value)
  if (typeof value !== 'string') return null
  const text = value.replace(/\s/g, '').replace(LEADING, '').replace(TRAILING, '')
  const number = text.replace(/[,，]/g, '')
  // The whole text must be a number. This also stops a lone '¥', which is empty by now and which
  // Number would read as 0.
  return /^[+-]?(?:\d+(?:\.\d*)?|\.\d+)$/.test(number) ? finite(Number(number)) : null
}

function sortValue(ticket: SortedTicket, field: TicketSortField): number | null {
  if (field === 'ticketDate') return parseTicketTimestamp(ticket.ticketTime?.date)
  if (field === 'price') return parseTicketPrice(ticket.ticketTime?.price)
  return parseTicketTimestamp(ticket.createdAt)
}

/** A sorted copy; tickets that are alike keep their order. */
export function sortTickets<T extends SortedTicket>(tickets: readonly T[], sort: unknown): T[] {
  const used = normalizeTicketSort(sort)
  // The time of adding goes along with each value to settle ties, such as two tickets at the same
  // price.
  return sortByPlace(tickets, used, (ticket) => ({
    value: sortValue(ticket, used.field),
    added: sortValue(ticket, 'createdAt'),
  }))
}
