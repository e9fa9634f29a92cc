/*
 * Shows the year as a button, with a spinner beside it while something is busy. It keeps no state:
 * the caller gives the year and decides what a press opens. Its height, paddings and title style
 * come from the calendar's geometry, not from numbers of its own.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import {
  CALENDAR_HEADER_PADDING_LEFT,
  CALENDAR_HEADER_RIGHT_WIDTH,
  getCalendarHeaderHeight,
  getCalendarHeaderTitleStyle,
} from './geometry'

interface CalendarHeaderProps {
  year: number
  /**
   * Only adds the spinner after the year; the button can still be pressed meanwhile.
   */
  busy: boolean
  onPress: () => void
}

/** The year on screen; a press lets one choose another. */
export function CalendarHeader({ year, busy, onPress }: CalendarHeaderProps) {
  const styles = useStyles()
  const t = useText()
  return (
    <View style={styles.header}>
      <Press
        style={styles.year}
        onPress={onPress}
        accessibilityLabel={`${year}, ${t('record_filter_pick_year')}`}
        testID="calendar-year"
      >
        <Text style={styles.title}>{year}</Text>
        <Icon name="chevron-down" size={24} />
      </Press>
      {busy && <Spinner size="small" testID="calendar-busy" />}
    </View>
  )
}

/**
 * The height is worked out from the theme's fonts, while the paddings are plain numbers that have
 * to be scaled here.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  header: {
    height: getCalendarHeaderHeight(fonts),
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingLeft: scale(CALENDAR_HEADER_PADDING_LEFT),
    paddingRight: scale(CALENDAR_HEADER_RIGHT_WIDTH),
  },
  year: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 2 },
  title: getCalendarHeaderTitleStyle(fonts, colors.text),
}))
