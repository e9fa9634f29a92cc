/*
 * Draws previews of the two widgets, a year in dots and the present month as a heatmap, with the
 * background and theme that are being tried out. The year takes its scores from shared state,
 * while the month loads its own activity from the database. Both take the current day from the
 * same hook and are drawn with the components of the statistics views.
 */
import { useAtomValue } from 'jotai'
import { useEffect, useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Text } from '@/kit/Text'
import { type WidgetConfig, widgetDataAtom } from '@/state/statistics'
import { userInfoAtom } from '@/state/user-info'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { useAppSize } from '@/theme/useAppSize'
import { dayOfKey } from '@/utils/days'
import { useToday } from '@/views/calendar/useToday'
import { useDatabase } from '@/views/database-context'
import { loadMonthlyHeatmapData, type MonthlyActivity } from '@/views/statistics/activity'
import { DotSurface } from '@/views/statistics/DotSurface'
import {
  calculateDotMetrics,
  getDotList,
  WIDGET_INNER_HORIZONTAL_PADDING,
} from '@/views/statistics/dot-grid'
import { HeatmapSquare } from '@/views/statistics/HeatmapSquare'
import { WidgetBackground } from '@/views/statistics/WidgetBackground'
import { getThemeColorsForSurface, type WidgetBackgroundLook } from '@/views/statistics/widget-look'

/**
 * Theme and shape keep the types of the stored widget config, but the background must come already
 * resolved into a look, since its text colour is read directly.
 */
interface PreviewProps extends Pick<WidgetConfig, 'theme' | 'shape'> {
  background: WidgetBackgroundLook
}

/** A year in dots, as the look will draw it. */
export function YearPreview({ background, theme, shape, year }: PreviewProps & { year: number }) {
  const styles = useStyles()
  const t = useText()
  const today = dayOfKey(useToday())
  const { uid } = useAtomValue(userInfoAtom)
  const { score } = useAtomValue(widgetDataAtom)
  const { width } = useAppSize()
  // Computed once and spread into both the dot list and the surface, so that the dots are laid out
  // on the same grid that they are drawn on.
  const metrics = calculateDotMetrics(width - 32, 2 * scale(WIDGET_INNER_HORIZONTAL_PADDING))
  const colors = getThemeColorsForSurface(theme)
  // Read out as one image with a label instead of dot by dot. With a uid but no score, a hint
  // takes the place of the dots; without a uid the dots are drawn even if there is no score.
  return (
    <View
      accessible
      role="img"
      accessibilityLabel={`${t('widget_preview_yearly')} ${year}`}
      testID="widget-year-preview"
    >
      <WidgetBackground background={background} dimImage showHeader={false} style={styles.year}>
        {uid !== '' && !score ? (
          <Text style={[styles.hint, { color: background.primaryTextColor }]}>
            {t('widget_msg')}
          </Text>
        ) : (
          <DotSurface
            {...metrics}
            dots={getDotList({
              ...metrics,
              year,
              score,
              shape: shape?.data,
              colors,
              background,
              today,
            })}
          />
        )}
      </WidgetBackground>
    </View>
  )
}

/** The present month, as the look will draw it on the home screen. */
export function MonthPreview({ background, theme }: PreviewProps) {
  const styles = useStyles()
  const t = useText()
  const today = dayOfKey(useToday())
  const { uid } = useAtomValue(userInfoAtom)
  const database = useDatabase()
  const [activity, setActivity] = useState<MonthlyActivity>()
  const year = today.getFullYear()
  // getMonth counts from 0, so January becomes 1. Year and month are plain numbers, which lets the
  // effect compare them by value: another Date object within the same month does not load the data
  // again.
  const month = today.getMonth() + 1
  useEffect(() => {
    let wanted = true
    loadMonthlyHeatmapData(database, uid, year, month)
      .then((loaded) => wanted && setActivity(loaded))
      // The colours can be judged without it.
      .catch((error: unknown) => console.warn('[month preview]:', error))
    return () => {
      // An answer that comes after the month or user has changed, or after the preview has gone,
      // is dropped.
      wanted = false
    }
  }, [database, uid, year, month])
  // Until the activity has loaded, spreading undefined adds no props, and the square is drawn with
  // the look alone. Year, month and look stand after the spread, so they win over fields of the
  // same name in the loaded data.
  return (
    <View style={styles.month}>
      <HeatmapSquare
        {...activity}
        year={year}
        month={month}
        theme={theme}
        background={background}
        size={scale(200)}
      />
      <Text style={styles.tip}>{t('widget_monthly_theme_tip')}</Text>
    </View>
  )
}

/** Both take the same room, so that what follows stays in its place. */
const HEIGHT = 200

const useStyles = createStyles(({ colors, fonts }) => ({
  year: { height: HEIGHT, alignItems: 'center', justifyContent: 'center', borderRadius: 20 },
  hint: { ...fonts.title, paddingHorizontal: 20, textAlign: 'center' },
  month: { minHeight: HEIGHT, alignItems: 'center', justifyContent: 'center', gap: 10 },
  tip: { ...fonts.body, color: colors.quietText, textAlign: 'center' },
}))
