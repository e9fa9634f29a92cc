/*
 * Gathers what a heat map of one month needs: its grid, first weekday, theme and two translated
 * texts. Values from the caller win over the stored settings. The grid has to be built before the
 * texts, since the spoken one includes its count of active days.
 */
import { useAtomValue } from 'jotai'
import { useText } from '@/i18n/i18n'
import { widgetConfigAtom } from '@/state/statistics'
import { userSettingAtom } from '@/state/user-setting'
import { dayOfKey } from '@/utils/days'
import { useToday } from '@/views/calendar/useToday'
import type { FirstDay } from '@/views/calendar/weeks'
import type { MonthlyActivity } from './activity'
import { buildMonthlyHeatmapGrid } from './heatmap'
import { monthValues } from './months'
import type { DotTheme } from './widget-look'

export interface HeatmapMonth extends Partial<MonthlyActivity> {
  year: number
  month: number
  /** The user's own without it. */
  weekStartDay?: FirstDay
  /** The user's own without it. */
  theme?: DotTheme
}

/** What all heat maps show of a month. */
export function useHeatmapMonth({ theme, weekStartDay, year, month, ...activity }: HeatmapMonth) {
  const t = useText()
  const setting = useAtomValue(userSettingAtom)
  const config = useAtomValue(widgetConfigAtom)
  const today = dayOfKey(useToday())
  // `??` lets a given 0 through, where `||` would replace it by the setting; 0 is also the last
  // resort.
  const firstDay = weekStartDay ?? setting.weekStartDay ?? 0
  const grid = buildMonthlyHeatmapGrid({ ...activity, year, month, weekStartDay: firstDay, today })
  const names = monthValues(year, month)
  return {
    grid,
    firstDay,
    theme: theme ?? config.theme,
    title: t('statistic_heatmap_month', names),
    spoken: t('statistic_heatmap_subtitle', { ...names, count: grid.activeDays }),
  }
}
