/*
 * Reads the current month of a user's record, turns it into a payload with colours and weekday
 * names, and hands it to the home-screen widget as JSON. A sync builds the payload, compares it
 * with the last one sent, checks that the user is still signed in, and only then sends and
 * reloads. `sent` is the state shared between syncs; the scheduled form runs them one at a time,
 * so they do not overlap on it.
 */
import type { Database } from '@/db/database'
import { t } from '@/i18n/i18n'
import { NmWidget } from '@/platform/home-widget'
import type { WidgetConfig } from '@/state/statistics'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import type { UserSetting } from '@/state/user-setting'
import type { ColorTriple } from '@/theme/type-colors'
import type { FirstDay } from '@/views/calendar/weeks'
import {
  countActiveDays,
  loadMonthlyHeatmapData,
  type MonthlyActivity,
} from '@/views/statistics/activity'
import { resolveDotThemeColors } from '@/views/statistics/heatmap-colors'
import { getWidgetOrderedWeekdays } from '@/views/statistics/months'
import { feedTurns } from './feed-turns'

const MONTHLY_HEATMAP_WIDGET_KEY = 'monthlyHeatmapWidget'

/**
 * `counts` and `typeMasks` have one entry per day of the month, the first day at index 0.
 */
export interface MonthlyHeatmapPayload extends MonthlyActivity {
  version: 1
  year: number
  /** 1 to 12 */
  month: number
  weekStartDay: FirstDay
  weekdays: string[]
  activeDays: number
  themeColors: readonly ColorTriple[]
  /**
   * Milliseconds since 1970; left out when two payloads are compared.
   */
  updatedAt: number
}

/** Whose record a widget shows, and how. */
export interface FeedRequest {
  database: Database
  /** Empty while nobody is signed in. */
  uid: string
  userSetting: UserSetting
  widgetConfig: WidgetConfig
  now?: Date
  force?: boolean
}

export async function buildMonthlyHeatmapPayload({
  database,
  uid,
  userSetting,
  widgetConfig,
  now = new Date(),
}: FeedRequest): Promise<MonthlyHeatmapPayload> {
  const year = now.getFullYear()
  const month = now.getMonth() + 1
  // Anything but 1, also a missing setting, means 0.
  const weekStartDay = userSetting.weekStartDay === 1 ? 1 : 0
  const activity = await loadMonthlyHeatmapData(database, uid, year, month)
  return {
    version: 1,
    year,
    month,
    weekStartDay,
    weekdays: getWidgetOrderedWeekdays(weekStartDay, t),
    ...activity,
    activeDays: countActiveDays(activity.counts),
    themeColors: resolveDotThemeColors(widgetConfig.theme),
    updatedAt: now.getTime(),
  }
}

/** What was read for somebody who has left meanwhile must not come to the home screen. */
export const isCurrentUser = (uid: string): boolean => store.get(userInfoAtom).uid === uid

/**
 * Signature of the last payload that got through. It lives in memory only, so the first sync after
 * a start of the app sends again.
 */
let sent = ''

/** Shows this month on the home screen. False when it stands there already. */
export async function syncMonthlyHeatmapWidget(request: FeedRequest): Promise<boolean> {
  if (!NmWidget) return false
  const payload = await buildMonthlyHeatmapPayload(request)
  const { bg, theme, shape } = request.widgetConfig
  // `updatedAt` is blanked, or every sync would look like a change. Background and shape are added
  // because the payload does not hold them.
  const signature = JSON.stringify([{ ...payload, updatedAt: 0 }, bg, theme, shape])
  // The user is checked after the database was read, since that is when somebody may have signed
  // out.
  if ((signature === sent && !request.force) || !isCurrentUser(request.uid)) return false
  await NmWidget.sendMessageWithString(MONTHLY_HEATMAP_WIDGET_KEY, JSON.stringify(payload))
  await NmWidget.reload()
  // Set only after both calls succeeded: if one throws, the next request tries again.
  sent = signature
  return true
}

export const scheduleMonthlyHeatmapWidgetSync = feedTurns(
  'syncMonthlyHeatmapWidget',
  syncMonthlyHeatmapWidget,
)
