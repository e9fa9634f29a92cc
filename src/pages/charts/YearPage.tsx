/*
 * Builds the scrolling page of a year's figures: achievement, widget panel, recommended works and
 * monthly trend. The numbers have two sources, the statistics atom, which a hook here keeps
 * refreshing, and a database query for notes and recommendations. The query's answer carries the
 * year it was made for, and all sections use that year, so the page switches as a whole instead of
 * mixing two years. The trend's choice is held by the parent and just passed through.
 */
import { useAtomValue } from 'jotai'
import { useEffect } from 'react'
import { ScrollView } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { getFeedsGroupByMonth } from '@/db/notes'
import { refreshStatistics } from '@/db/statistic-cells'
import { getUserRecommendItems } from '@/db/user-item-queries'
import { useText } from '@/i18n/i18n'
import { Text } from '@/kit/Text'
import { widgetDataAtom } from '@/state/statistics'
import { userInfoAtom } from '@/state/user-info'
import { createStyles } from '@/theme/styles'
import { useAppSize } from '@/theme/useAppSize'
import { navigation } from '@/utils/navigation'
import { debounce } from '@/utils/timing'
import { useDatabase } from '@/views/database-context'
import { WidgetPanel } from '@/views/statistics/WidgetPanel'
import type { WidgetBackgroundLook } from '@/views/statistics/widget-look'
import {
  getFootprintStats,
  getYearlyCategoryStats,
  getYearlyDelta,
  normalizeYearlyFeeds,
} from '@/views/statistics/year-figures'
import { useAnswer } from '@/views/useLive'
import { Achievement } from './Achievement'
import { CountedText } from './CountedText'
import { usePageStyles } from './page-styles'
import { Recommended } from './Recommended'
import { Trend, type TrendChoice } from './Trend'
import { useLateLoading } from './useLateLoading'

/**
 * Used both for the padding and for the panel's available width, which have to agree.
 */
const GUTTER = 16
/** A sync brings its changes one after the other. */
const PAUSE_MS = 100

/** The statistics wait for the user to pause; here they are looked at, so they follow sooner. */
function useFreshStatistics(): void {
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  // Runs again for another database or user, after the cleanup has ended the old subscription.
  useEffect(() => {
    if (!uid) return
    const refresh = () =>
      refreshStatistics(database, uid).catch((error: unknown) => {
        // A refresh may still be running when the database closes; its failure is then expected
        // and isn't logged.
        if (!database.closed) console.error('[statistics]:', error)
      })
    // Brings the figures up to date at once, without waiting for a first change.
    void refresh()
    // A burst of changes, less than the pause apart, ends in one refresh after the last of them.
    // What onChange returns serves as the effect's cleanup.
    return database.onChange(
      ['user_items'],
      debounce(() => void refresh(), PAUSE_MS),
    )
  }, [database, uid])
}

interface YearPageProps {
  year: number
  trend: TrendChoice
  onTrend: (trend: TrendChoice) => void
}

/** A year in figures. */
export function YearPage({ year: wanted, trend, onTrend }: YearPageProps) {
  const page = usePageStyles()
  const t = useText()
  const { width } = useAppSize()
  const { bottom, left, right } = useSafeAreaInsets()
  const data = useAtomValue(widgetDataAtom)
  useFreshStatistics()
  // The whole page stays with the old year until these are there.
  const { answer, last } = useAnswer(
    ['user_items', 'feeds'],
    async (database, uid) => {
      // Without a user the answer is empty but still carries the year, so the page can appear.
      if (!uid) return { year: wanted, notes: [], recommended: [] }
      // The two queries don't depend on each other and are started together; if one fails, the
      // whole answer does.
      const [notes, recommended] = await Promise.all([
        getFeedsGroupByMonth(database, wanted),
        getUserRecommendItems(database, wanted),
      ])
      return { year: wanted, notes, recommended }
    },
    wanted,
  )
  // While another year is being fetched, answer is missing but last still holds the earlier one,
  // so loading can be signalled over a filled page.
  useLateLoading(!answer)
  // Nothing is drawn before the very first answer.
  if (!last) return null

  // From here on year is the one that was answered, which may differ from wanted for a moment.
  // Figures taken from the atom must use it too.
  const { year, notes, recommended } = last
  const { totalDone, categories } = getYearlyCategoryStats(data, year)
  // The panel gets what the insets and gutters leave: a width of 390 without side insets gives
  // 358. The clamp keeps it from going negative before a real size is known or in a very narrow
  // window.
  return (
    <ScrollView
      contentContainerStyle={[
        page.content,
        { paddingLeft: GUTTER + left, paddingRight: GUTTER + right, paddingBottom: 40 + bottom },
      ]}
      testID="year-figures"
    >
      <Achievement
        total={totalDone}
        unit={t('statistic_yearly_completed')}
        delta={getYearlyDelta(data, year)}
        categories={categories}
        onPressCategory={(mode) => navigation.navigate('PersonItem', { type: 'done', mode, year })}
      />
      <WidgetPanel
        year={year}
        availableWidth={Math.max(0, width - left - right - 2 * GUTTER)}
        interactive={false}
        renderHeader={(background) => <FootprintHeader year={year} background={background} />}
        emptyComponent={<NoStatistics />}
      />
      <Recommended year={year} works={recommended} />
      <Trend year={year} notes={normalizeYearlyFeeds(notes)} choice={trend} onChoose={onTrend} />
    </ScrollView>
  )
}

function NoStatistics() {
  const styles = useStyles()
  const t = useText()
  return <Text style={styles.hint}>{t('widget_msg')}</Text>
}

interface FootprintHeaderProps {
  year: number
  background: WidgetBackgroundLook
}

/**
 * Its colours come from the panel's background and not from the theme, because the header is drawn
 * on that background.
 */
function FootprintHeader({ year, background }: FootprintHeaderProps) {
  const page = usePageStyles()
  const t = useText()
  const { activeDays, longestStreak } = getFootprintStats(useAtomValue(widgetDataAtom), year)
  // A streak of one day says no more than the active days do, so it is mentioned from 2 on.
  const streak =
    longestStreak > 1 ? ` · ${t('statistic_footprint_streak', { count: longestStreak })}` : ''
  // With no active days the title stands alone. The streak is appended to the text, but the count
  // handed over for highlighting is that of the active days.
  return (
    <>
      <Text style={[page.panelTitle, { color: background.primaryTextColor }]}>
        {t('statistic_footprint_title')}
      </Text>
      {activeDays > 0 && (
        <CountedText
          text={t('statistic_footprint_active_days', { count: activeDays }) + streak}
          count={activeDays}
          highlight={background.highlightColor}
          style={[page.panelNote, { color: background.secondaryTextColor }]}
        />
      )}
    </>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  hint: { ...fonts.subtitle, textAlign: 'center', paddingHorizontal: 24, color: colors.quietText },
}))
