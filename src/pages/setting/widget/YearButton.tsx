/*
 * Shows the year of the preview and opens a sheet with the years to choose from. The list comes
 * from the years that have scores and the present one; the chosen year belongs to the parent and
 * is changed through `onChange`.
 */
import { useAtomValue } from 'jotai'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { widgetDataAtom } from '@/state/statistics'
import { createStyles, useTheme } from '@/theme/styles'
import { dayOfKey } from '@/utils/days'
import { ActionSheet } from '@/utils/overlays'
import { useToday } from '@/views/calendar/useToday'
import { previewYears } from './look-sections'

interface Props {
  year: number
  onChange: (year: number) => void
}

/** Chooses the year that the preview shows. */
export function YearButton({ year, onChange }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const { score } = useAtomValue(widgetDataAtom)
  // Today's year always counts, so the list has at least one entry even without scores.
  const years = previewYears(score, dayOfKey(useToday()).getFullYear())
  const choose = () =>
    ActionSheet.show({
      options: years.map(String),
      selectedIndex: years.indexOf(year),
      // The sheet answers with a position, which fits because the options were made from this same
      // array in the same order.
      onPress: (index) => onChange(years[index]),
    })
  return (
    <Press style={styles.button} onPress={choose} hitSlop={6} testID="widget-year">
      <Text style={styles.year}>{year}</Text>
      <Icon name="chevron-down" size={18} color={colors.subText} />
    </Press>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  button: {
    minHeight: 32,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: 12,
    paddingRight: 6,
    borderRadius: 16,
    backgroundColor: colors.card,
  },
  year: { ...fonts.title, fontVariant: ['tabular-nums'] },
}))
