import { SIMPLE_COLUMNS, type SimpleRow, simpleItem } from '@/db/models/user-items'
import { t } from '@/i18n/i18n'
import { NmWidget } from '@/platform/home-widget'
import type { WidgetConfig } from '@/state/statistics'
import { type ColorTriple, getDefaultColors, themeDefault } from '@/theme/type-colors'
import type { DateKey } from '@/types/chase'
import { type CalendarContentMode, getCalendarContentMode } from '@/utils/calendar-mode'
import { getItemThumbImage } from '@/utils/images'
import { filterCalendarItems } from '@/views/calendar/calendar-types'
import { readCalendarTypes } from '@/views/calendar/chosen-types'
import type { FirstDay } from '@/views/calendar/weeks'
import { buildMarkedDates, happensIn } from '@/views/calendar/year-data'
import { buildYearEvents } from '@/views/calendar/year-events'
import { getCardOrderedWeekdays } from '@/views/statistics/months'
import { coversFor } from './calendar-covers'
import { feedTurns } from './feed-turns'
import { type FeedRequest, isCurrentUser } from './heatmap-feed'

const CALENDAR_WIDGET_KEY = 'calendarWidgetData'

/** A work on a day. The names are short since there may be hundreds. */
export interface CalendarWidgetItem {
  /** The title. */
  t: string
  /** The colour of its type. */
  c: ColorTriple
  /** The file of its cover, once that is there. */
  f?: string
}

interface CalendarWidgetDay<I = CalendarWidgetItem> {
  /** How many works; the widget gets the newest four of them. */
  n: number
  items: I[]
}

export interface CalendarWidgetPayload {
  v: 1
  mode: CalendarContentMode
  weekStartDay: FirstDay
  weekdays: string[]
  brand: string
  /** Only days on which something happened. */
  days: Record<DateKey, CalendarWidgetDay>
}

const MOST_ITEMS = 4
const MOST_TITLE = 24

/** From the begin of last month to the end of the next one. */
const getThreeMonthRange = (now = new Date()): { startTs: number; endTs: number } => ({
  startTs: new Date(now.getFullYear(), now.getMonth() - 1, 1).getTime(),
  endTs: new Date(now.getFullYear(), now.getMonth() + 2, 1).getTime() - 1,
})

function colorsOf(theme: WidgetConfig['theme']): readonly ColorTriple[] {
  const usual = themeDefault.default.data
  const chosen = theme ? getDefaultColors(theme.data) : usual
  if (chosen.length < usual.length) return usual
  return usual.map((color, type) => {
    const own = chosen[type]
    if (own?.length !== 3 || !own.every(Number.isFinite)) return color
    return own.map((channel) => Math.min(255, Math.max(0, Math.round(channel))))
  })
}

/** A cut between characters, never through one. */
const cut = (title: string): string => [...title.trim()].slice(0, MOST_TITLE).join('')

type UncoveredItem = CalendarWidgetItem & { coverUrl: string }

/** What happened in the three months, as the calendar tab shows it. */
export async function readCalendarWidgetDays({
  database,
  uid,
  widgetConfig,
  now,
}: FeedRequest): Promise<Record<DateKey, CalendarWidgetDay<UncoveredItem>>> {
  if (!uid) return {}
  const types = await readCalendarTypes()
  const { startTs, endTs } = getThreeMonthRange(now)
  const rows = new Map<string, SimpleRow>()
  for (const year of new Set([startTs, endTs].map((time) => new Date(time).getFullYear()))) {
    const found = await database
      .get('user_items')
      .queryColumns(SIMPLE_COLUMNS, (query) => happensIn(year)(query.where('owner', '=', uid)))
      .fetch()
    for (const row of found) rows.set(row.id, row)
  }
  const events = buildYearEvents([...rows.values()].map(simpleItem), startTs, endTs, t)
  const colors = colorsOf(widgetConfig.theme)
  const marked = buildMarkedDates(filterCalendarItems(events, types), () => '')
  const days = Object.entries(marked).map(([day, { items, itemCount }]) => {
    const shown = items.slice(0, MOST_ITEMS).map((item) => ({
      t: cut(item.title),
      c: colors[item.type - 1] ?? colors[0] ?? [],
      coverUrl: getItemThumbImage(item),
    }))
    return [day, { n: itemCount, items: shown }]
  })
  return Object.fromEntries(days)
}

const COVERS_A_DAY: Record<CalendarContentMode, number> = { title: 0, cover: 1, covers: MOST_ITEMS }

let sent = ''

/** False when the widget shows it already, or when the user has left meanwhile. */
async function send(payload: CalendarWidgetPayload, { uid, force }: FeedRequest): Promise<boolean> {
  const text = JSON.stringify(payload)
  if (!NmWidget || !isCurrentUser(uid) || (text === sent && !force)) return false
  await NmWidget.sendMessageWithString(CALENDAR_WIDGET_KEY, text)
  await NmWidget.reload()
  sent = text
  return true
}

/** Shows the calendar on the home screen. False when it stands there already. */
export async function syncCalendarWidget(
  request: FeedRequest,
  outdated?: AbortSignal,
): Promise<boolean> {
  if (!NmWidget) return false
  const mode = getCalendarContentMode(request.userSetting)
  const weekStartDay = request.userSetting.weekStartDay === 1 ? 1 : 0
  const uncovered = await readCalendarWidgetDays(request)
  const covered = Object.values(uncovered).flatMap(({ items }) =>
    items.slice(0, COVERS_A_DAY[mode]),
  )
  const covers = await coversFor(
    covered.map(({ coverUrl }) => coverUrl),
    request.uid,
  )
  const payload = (): CalendarWidgetPayload => {
    const days = Object.entries(uncovered).map(([day, { n, items }]) => {
      const shown = items.map(({ coverUrl, ...item }, index): CalendarWidgetItem => {
        const f = index < COVERS_A_DAY[mode] ? covers.fileOf(coverUrl) : undefined
        return f ? { ...item, f } : item
      })
      return [day, { n, items: shown }]
    })
    return {
      v: 1,
      mode,
      weekStartDay,
      weekdays: getCardOrderedWeekdays(weekStartDay, t),
      brand: 'Nomra',
      days: Object.fromEntries(days),
    }
  }
  // The titles go first: their covers may take long, or never come.
  const isNew = await send(payload(), request)
  const isCovered = (await covers.fetchMissing(outdated)) && (await send(payload(), request))
  // Until then the widget may have shown them.
  if (isCurrentUser(request.uid)) await covers.removeOthers()
  return isNew || isCovered
}

export const scheduleCalendarWidgetSync = feedTurns('syncCalendarWidget', syncCalendarWidget)
