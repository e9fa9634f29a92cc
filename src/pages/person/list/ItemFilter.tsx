/*
 * Draws the bar above the record list: what it is filtered by on the left, the sort and filter
 * buttons on the right. The filter in force comes from the owner and is turned into chips; without
 * chips the total stands in their place. Tapping a chip reports its field to the owner, and the
 * filter button opens the sheet, whose confirmed draft goes to the owner as well. The only state
 * kept here is whether that sheet is open.
 */
import { useState } from 'react'
import { ScrollView, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Icon, type IconName } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Standing } from '@/kit/Standing'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { LabelCatalogue } from '@/views/records/label-catalogue'
import type { RecordFilter } from '@/views/records/record-filter'
import { FilterSheet } from './FilterSheet'
import { filterChips } from './filter-chips'
import { getRecordSortIconName, isDefaultRecordSort, type RecordSort } from './record-sort'

/**
 * The owner holds the filter and the sort. This component reports wishes and shows the change when
 * new props arrive.
 */
interface Props {
  /**
   * Feeds both the chips and the draft with which the sheet starts.
   */
  appliedFilter: RecordFilter
  onApplyFilter: (filter: RecordFilter) => void
  /**
   * The field is named without a value; what stands for no filter is up to the owner.
   */
  onRemoveFilterKey: (field: keyof RecordFilter) => void
  /**
   * Shown by the icon and the fill of its button. The choice itself is made in a sheet that the
   * owner opens.
   */
  sort: RecordSort
  onPressSort: () => void
  /** How many rows are shown; missing until they are read. */
  totalCount?: number
  /** How many another filter would show. */
  getPreviewCount: (filter: RecordFilter) => number | undefined
  catalogue: LabelCatalogue
}

/** What the list is filtered and sorted by, and the way to change it. */
export function ItemFilter({
  appliedFilter,
  onApplyFilter,
  onRemoveFilterKey,
  sort,
  onPressSort,
  totalCount,
  getPreviewCount,
  catalogue,
}: Props) {
  const styles = useStyles()
  const t = useText()
  // Confirming and dismissing both have to end in onClose, or the sheet would count as open still.
  const [open, setOpen] = useState(false)
  // One chip for each active field, so their number is also the number of fields that filter.
  const chips = filterChips(appliedFilter, catalogue, t)
  // Three active fields give "(3)" behind the button's title; with none the title stands alone.
  const count = chips.length > 0 ? `(${chips.length})` : ''
  return (
    <View style={styles.bar}>
      {chips.length > 0 ? (
        // The next chip comes to where one was removed.
        <Standing content={chips.length} style={styles.rest}>
          <ScrollView
            horizontal
            showsHorizontalScrollIndicator={false}
            contentContainerStyle={styles.chips}
          >
            {chips.map(({ field, text }) => (
              <Press
                key={field}
                style={styles.chip}
                hitSlop={6}
                onPress={() => onRemoveFilterKey(field)}
                accessibilityLabel={`${t('delete')} ${text}`}
                testID={`filter-chip-${field}`}
              >
                <Text style={styles.text} numberOfLines={1}>
                  {text}
                </Text>
                <Icon name="close" size={14} />
              </Press>
            ))}
          </ScrollView>
        </Standing>
      ) : (
        <Text style={[styles.rest, styles.total]} numberOfLines={1} testID="record-total">
          {totalCount !== undefined && t('record_total_count', { count: totalCount })}
        </Text>
      )}
      <BarButton
        icon={getRecordSortIconName(sort)}
        title={t('record_sort')}
        filled={!isDefaultRecordSort(sort)}
        onPress={onPressSort}
        testID="record-sort"
      />
      <BarButton
        icon="filter-variant"
        title={t('filter') + count}
        filled={chips.length > 0}
        onPress={() => setOpen(true)}
        testID="record-filter"
      />
      <FilterSheet
        visible={open}
        filter={appliedFilter}
        catalogue={catalogue}
        countOf={getPreviewCount}
        onApply={onApplyFilter}
        onClose={() => setOpen(false)}
      />
    </View>
  )
}

interface BarButtonProps {
  icon: IconName
  title: string
  /** Something other than the usual is set. */
  filled: boolean
  onPress: () => void
  testID: string
}

/**
 * Shares the chip's shape, so the buttons line up with the chips beside them.
 */
function BarButton({ icon, title, filled, onPress, testID }: BarButtonProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  // Icon and text take the same colour, which has to change together with the background that
  // styles.filled sets.
  const color = filled ? colors.onBrand : colors.text
  return (
    <Press
      style={[styles.chip, filled && styles.filled]}
      hitSlop={6}
      onPress={onPress}
      testID={testID}
    >
      <Icon name={icon} size={16} color={color} />
      <Text style={[styles.text, { color }]}>{title}</Text>
    </Press>
  )
}

/**
 * A chip is 32 high, and a hitSlop of 6 above and below makes 44 to touch. Chips and total share
 * rest, which takes the width that the two buttons leave. A long text shrinks within the 160 of a
 * chip, so its icon stays in view.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  rest: { flex: 1 },
  total: { ...fonts.subtitle, color: colors.quietText },
  chips: { gap: 8 },
  chip: {
    height: 32,
    maxWidth: 160,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 12,
    borderRadius: 16,
    backgroundColor: colors.entryInner,
  },
  filled: { backgroundColor: colors.brand },
  text: { ...fonts.subtitle, flexShrink: 1 },
}))
