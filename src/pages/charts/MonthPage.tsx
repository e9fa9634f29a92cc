/*
 * Shows the figures of one month. The works come from the parent and the times of the notes are
 * read here; `buildMonthlyStats` joins them into one set of figures that the three parts of the
 * page share. The month on view is the one the notes were read for, not the one in the props, so
 * numbers, heatmap and links agree while another month is being read.
 */
import { useAtomValue } from 'jotai'
import { useMemo } from 'react'
import { ScrollView, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { getFeedEntriesInRange } from '@/db/notes'
import { useText } from '@/i18n/i18n'
import { Text } from '@/kit/Text'
import { widgetConfigAtom } from '@/state/statistics'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { navigation } from '@/utils/navigation'
import type { CountedWork } from '@/views/statistics/counted-work'
import { WIDEST_MONTH } from '@/views/statistics/heatmap-layout'
import { MonthlyHeatmap } from '@/views/statistics/MonthlyHeatmap'
import { buildMonthlyStats, type MonthlyStats } from '@/views/statistics/month-figures'
import { getMonthRange } from '@/views/statistics/months'
import { useWidgetBackground } from '@/views/statistics/useWidgetBackground'
import { WidgetBackground } from '@/views/statistics/WidgetBackground'
import { useAnswer } from '@/views/useLive'
import { Achievement } from './Achievement'
import { CountedText } from './CountedText'
import { MonthReview } from './MonthReview'
import { usePageStyles } from './page-styles'
import type { Period } from './period'
import { useLateLoading } from './useLateLoading'

interface Props {
  period: Period
  /** Undefined until they are read. */
  works: readonly CountedWork[] | undefined
}

/** A month in figures, each of which leads to what it counts. */
export function MonthPage({ period, works }: Props) {
  const page = usePageStyles()
  const t = useText()
  const { bottom, left, right } = useSafeAreaInsets()
  const { year, month } = period
  // They come last and say which month is seen: until then the old figures stay.
  const { answer, last: notes } = useAnswer(
    ['feeds'],
    async (database, uid) => {
      const { start, end } = getMonthRange(year, month)
      // The period travels with its times, so the answer itself tells which month it belongs to.
      // Without a user the list is empty, and the works can still be shown.
      return { period, feedTimes: uid ? await getFeedEntriesInRange(database, start, end) : [] }
    },
    `${year}/${month}`,
  )
  // Going from March to April changes `period` at once, but `notes` still holds March, so the
  // March figures stay until the April answer replaces them. New works alone also build the
  // figures again.
  const shown = useMemo(
    () =>
      works && notes
        ? {
            period: notes.period,
            stats: buildMonthlyStats({ ...notes.period, items: works, feedTimes: notes.feedTimes }),
          }
        : undefined,
    [works, notes],
  )
  // This asks for `answer` and not `last`, so loading counts even while old figures are on view.
  // The hook has to stand before the early return, as hooks must run on every render.
  useLateLoading(!answer || !works)
  if (!shown) return null

  const { stats } = shown
  // The links take `shown.period`, so a press on an old figure opens the month that figure counts.
  // The safe area insets are added to the padding, which lets the content scroll beneath the edges
  // of the screen.
  return (
    <ScrollView
      contentContainerStyle={[
        page.content,
        { paddingLeft: 16 + left, paddingRight: 16 + right, paddingBottom: 40 + bottom },
      ]}
      testID="month-figures"
    >
      <Achievement
        total={stats.doneCount}
        unit={t('statistic_monthly_completed')}
        delta={stats.delta}
        categories={stats.media}
        onPressCategory={(mode) =>
          navigation.navigate('MonthlyList', { ...shown.period, kind: 'done', mode })
        }
      />
      <Footprint {...shown.period} stats={stats} />
      <MonthReview {...shown.period} stats={stats} />
    </ScrollView>
  )
}

/**
 * Draws the heatmap of the month on the background chosen for the widgets; its text colours come
 * from that background and not from the theme.
 */
function Footprint({ year, month, stats }: Period & { stats: MonthlyStats }) {
  const styles = useStyles()
  const page = usePageStyles()
  const t = useText()
  const { bg } = useAtomValue(widgetConfigAtom)
  const background = useWidgetBackground(bg)
  const { isLightBg, widgetBgImage, primaryTextColor, secondaryTextColor, highlightColor } =
    background
  // Used only when the background is not light: a light one gives 'light' even if it has a
  // picture.
  const onPicture = widgetBgImage ? 'picture' : 'dark'
  // The note on active days is left out at 0. Its count goes in twice, once within the text and
  // once as the number to colour there.
  return (
    <WidgetBackground background={background} dimImage style={styles.card}>
      <View style={[page.panelHeader, styles.header]}>
        <Text style={[page.panelTitle, { color: primaryTextColor }]} accessibilityRole="header">
          {t('statistic_monthly_footprint_title')}
        </Text>
        {stats.recordDays > 0 && (
          <CountedText
            text={t('statistic_monthly_footprint_active_days', { count: stats.recordDays })}
            count={stats.recordDays}
            highlight={highlightColor}
            style={[page.panelNote, { color: secondaryTextColor }]}
          />
        )}
      </View>
      <MonthlyHeatmap
        year={year}
        month={month}
        counts={stats.heatmapCounts}
        typeMasks={stats.heatmapTypeMasks}
        ground={isLightBg ? 'light' : onPicture}
      />
    </WidgetBackground>
  )
}

/**
 * The widest heatmap plus the padding on both sides limits the header, so on a wide screen its
 * text does not run out past the tiles.
 */
const useStyles = createStyles(() => ({
  card: { gap: 12, paddingTop: 14, paddingBottom: 18, borderRadius: 14 },
  // As far in as the tiles.
  header: {
    alignSelf: 'center',
    width: '100%',
    maxWidth: WIDEST_MONTH + 2 * scale(18),
    paddingHorizontal: scale(18),
  },
}))
