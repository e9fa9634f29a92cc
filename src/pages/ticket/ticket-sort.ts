import type { Translate } from '@/i18n/i18n'
import { normalizeTicketSort, type TicketSort, type TicketSortField } from '@/state/user-setting'
import type { Ticket } from '@/types/record'
import { isOffCalendar } from '@/utils/days'
import type { ActionSheetOption } from '@/utils/overlays'

type SortedTicket = Pick<Ticket, 'createdAt' | 'ticketTime'>

const FIELDS = {
  createdAt: { label: 'ticket_sort_created_at', icon: 'clock-outline' },
  ticketDate: { label: 'ticket_sort_ticket_date', icon: 'calendar-clock' },
  price: { label: 'ticket_sort_price', icon: 'cash' },
} as const satisfies Record<TicketSortField, object>

/** In the order of the sheet in which one chooses. */
export const TICKET_SORT_FIELDS = ['createdAt', 'ticketDate', 'price'] as const

export function isDefaultTicketSort(value: unknown): boolean {
  const { field, order } = normalizeTicketSort(value)
  return field === 'createdAt' && order === 'desc'
}

/** The field in use turns its order round; another one begins with the largest. */
export function selectTicketSortField(current: unknown, field: unknown): TicketSort {
  const now = normalizeTicketSort(current)
  const chosen = TICKET_SORT_FIELDS.find((name) => name === field)
  if (!chosen) return now
  return { field: chosen, order: chosen === now.field && now.order === 'desc' ? 'asc' : 'desc' }
}

export const getTicketSortIconName = (value: unknown) =>
  normalizeTicketSort(value).order === 'asc' ? 'sort-ascending' : 'sort-descending'

export function buildTicketSortSheetConfig(
  value: unknown,
  t: Translate,
): { selectedIndex: number; options: ActionSheetOption[] } {
  const { field } = normalizeTicketSort(value)
  return {
    selectedIndex: TICKET_SORT_FIELDS.indexOf(field),
    options: TICKET_SORT_FIELDS.map((name) => ({
      label: t(FIELDS[name].label),
      icon: FIELDS[name].icon,
      ...(name === field && { rightIcon: getTicketSortIconName(value) }),
    })),
  }
}

const finite = (number: number): number | null => (Number.isFinite(number) ? number : null)

const parse = (date: string): number | null =>
  isOffCalendar(date) ? null : finite(Date.parse(date))

const LOOSE_DATE = /^(\d{4})[-/.](\d{1,2})[-/.](\d{1,2})(?:\s+(\d{1,2})(:\d{2}(?::\d{2})?))?$/

/** The moment that a ticket's date stands for; a day alone begins in UTC, a time is a local one. */
export function parseTicketTimestamp(value: unknown): number | null {
  if (value instanceof Date) return finite(value.getTime())
  if (typeof value === 'number') return finite(value)
  const text = typeof value === 'string' ? value.trim() : ''
  if (text === '') return null
  if (/^-?\d+$/.test(text)) return finite(Number(text))
  const [, year, month, day, hour, rest] = LOOSE_DATE.exec(text) ?? []
  if (!year || !month || !day) return parse(text)
  const date = `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`
  return parse(hour ? `${date}T${hour.padStart(2, '0')}${rest}` : date)
}

const SIGN = '[¥￥$€£₩]'
const CODE = 'rmb|cny|usd|hkd|twd|eur|gbp|jpy'
const LEADING = new RegExp(`^(?:(?:${CODE}|hk|us|nt)?${SIGN}|${CODE})+`, 'i')
const TRAILING = new RegExp(`(?:${SIGN}|${CODE}|[元块塊圆圓円])+$`, 'i')

/** The number in a price as people write it. */
export function parseTicketPrice(value: unknown): number | null {
  if (typeof value === 'number') return finite(value)
  if (typeof value !== 'string') return null
  const text = value.replace(/\s/g, '').replace(LEADING, '').replace(TRAILING, '')
  const number = text.replace(/[,，]/g, '')
  return /^[+-]?(?:\d+(?:\.\d*)?|\.\d+)$/.test(number) ? finite(Number(number)) : null
}

export function getTicketSortValue(
  ticket: SortedTicket | null | undefined,
  field: TicketSortField,
): number | null {
  if (!ticket) return null
  if (field === 'ticketDate') return parseTicketTimestamp(ticket.ticketTime?.date)
  if (field === 'price') return parseTicketPrice(ticket.ticketTime?.price)
  return parseTicketTimestamp(ticket.createdAt)
}

/** What decides a ticket's place: read once, as long lists compare it often. */
interface Place {
  value: number | null
  added: number | null
}

const placeOf = (ticket: SortedTicket, { field }: TicketSort): Place => ({
  value: getTicketSortValue(ticket, field),
  added: getTicketSortValue(ticket, 'createdAt'),
})

/** A missing value comes last in both orders. */
function compareValues(a: number | null, b: number | null, order: TicketSort['order']): number {
  if (a === b) return 0
  if (a === null) return 1
  if (b === null) return -1
  return order === 'asc' ? a - b : b - a
}

const comparePlaces = (a: Place, b: Place, order: TicketSort['order']): number =>
  compareValues(a.value, b.value, order) || compareValues(a.added, b.added, 'desc')

export function compareTickets(a: SortedTicket, b: SortedTicket, sort: unknown): number {
  const used = normalizeTicketSort(sort)
  return comparePlaces(placeOf(a, used), placeOf(b, used), used.order)
}

/** A sorted copy; tickets that are alike keep their order. */
export function sortTickets<T extends SortedTicket>(tickets: readonly T[], sort: unknown): T[] {
  const used = normalizeTicketSort(sort)
  return tickets
    .map((ticket) => ({ ticket, place: placeOf(ticket, used) }))
    .sort((a, b) => comparePlaces(a.place, b.place, used.order))
    .map(({ ticket }) => ticket)
}
