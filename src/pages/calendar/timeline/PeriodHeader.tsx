/*
 * Shows the two labels of a period on one baseline at the bottom of a header whose height depends
 * on the fonts. The list uses it both in its place among the rows and as the sticky copy on top;
 * the copy flag changes only the test id, which tells the two apart. Each label stays on one line
 * and shrinks its letters to fit.
 */
import { StyleSheet, View } from 'react-native'
import { Text } from '@/kit/Text'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import {
  CALENDAR_HEADER_EMBEDDED_PADDING_RIGHT,
  CALENDAR_HEADER_PADDING_BOTTOM,
  CALENDAR_HEADER_PADDING_LEFT,
  getCalendarHeaderHeight,
  getCalendarHeaderTitleStyle,
} from '../geometry'
import type { PeriodHeaderRow } from './timeline-rows'

interface Props extends Pick<PeriodHeaderRow, 'periodPrimary' | 'periodSecondary'> {
  /** Leaves room for the button that lies over it. */
  embedded: boolean
  /** Stays at the top for the one that has scrolled away. */
  copy: boolean
}

/** The week or month of the days under it. */
export function PeriodHeader({ periodPrimary, periodSecondary, embedded, copy }: Props) {
  const styles = useStyles()
  return (
    <View
      style={[styles.header, embedded && styles.embedded]}
      testID={copy ? 'timeline-period-on-top' : 'timeline-period'}
    >
      <View style={styles.line}>
        <Text
          style={styles.primary}
          numberOfLines={1}
          adjustsFontSizeToFit
          accessibilityRole="header"
        >
          {periodPrimary}
        </Text>
        <Text style={styles.secondary} numberOfLines={1} adjustsFontSizeToFit>
          {periodSecondary}
        </Text>
      </View>
    </View>
  )
}

/**
 * The page colour behind the header hides the rows that scroll under the sticky copy. In React
 * Native paddingRight wins over paddingHorizontal, so the embedded style changes the right side
 * only. On a narrow line the secondary label gives way, since the primary one may not shrink its
 * box.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  header: {
    height: getCalendarHeaderHeight(fonts),
    justifyContent: 'flex-end',
    paddingHorizontal: scale(CALENDAR_HEADER_PADDING_LEFT),
    paddingBottom: scale(CALENDAR_HEADER_PADDING_BOTTOM),
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: colors.entryLine,
    backgroundColor: colors.pageBackground,
  },
  line: { flexDirection: 'row', alignItems: 'baseline', gap: 8 },
  embedded: { paddingRight: CALENDAR_HEADER_EMBEDDED_PADDING_RIGHT },
  primary: { ...getCalendarHeaderTitleStyle(fonts, colors.text), flexShrink: 0 },
  secondary: {
    ...fonts.body,
    fontSize: Number(fonts.body.fontSize) + 1,
    flexShrink: 1,
    fontVariant: ['tabular-nums'],
    color: colors.quietText,
  },
}))
