/*
 * Lists entries in rows that can be sorted, each with an optional switch for hiding it. The order
 * is not kept here: the end of a drag and the up button both pass a whole new list to onSort, and
 * the rows change once the caller hands back new entries. The type of an entry stays open, since
 * lookOf supplies the key, title and hidden state that a row needs.
 */
import type { ReactNode } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { SortableFlatList } from '@/kit/lists/SortableFlatList'
import { moveRow } from '@/kit/lists/sorting'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'

/**
 * Sizes both the rows and the box around them. Five entries make a box 280 high, which may still
 * shrink where there is less room.
 */
const ROW_HEIGHT = 56

interface Look {
  key: string
  title: string
  hidden?: boolean
}

interface Props<T> {
  entries: readonly T[]
  /**
   * Called anew for each use, so it should be cheap and give the same entry the same key, and two
   * entries different ones.
   */
  lookOf: (entry: T) => Look
  /** Gets the whole list in its new order. */
  onSort: (entries: T[]) => void
  /** Without it the entries cannot be hidden. */
  onToggle?: (entry: T) => void
  /** Between the title and the button that moves the entry up. */
  renderEnd?: (entry: T) => ReactNode
}

/** The entries of a sheet, which are put in order and shown or hidden. */
export function ArrangeList<T>({ entries, lookOf, onSort, onToggle, renderEnd }: Props<T>) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  return (
    <View style={[styles.list, { height: entries.length * ROW_HEIGHT }]}>
      <SortableFlatList
        data={entries}
        itemHeight={ROW_HEIGHT}
        keyExtractor={(entry) => lookOf(entry).key}
        nameOf={(entry) => lookOf(entry).title}
        onSortEnd={onSort}
        renderItem={({ item, index }) => {
          // An entry that says nothing about hiding counts as shown.
          const { key, title, hidden = false } = lookOf(item)
          return (
            <View style={styles.row} testID={`arrange-${key}`}>
              {onToggle && (
                <IconButton
                  name={hidden ? 'checkbox-blank-circle-outline' : 'check-circle-outline'}
                  color={hidden ? colors.inactiveColor : colors.text}
                  onPress={() => onToggle(item)}
                  accessibilityRole="checkbox"
                  aria-checked={!hidden}
                  accessibilityLabel={title}
                  testID={`arrange-${key}-shown`}
                />
              )}
              <Text style={[styles.title, hidden && styles.hidden]} numberOfLines={1}>
                {title}
              </Text>
              {renderEnd?.(item)}
              {index > 0 ? (
                <IconButton
                  name="arrow-up-thin-circle-outline"
                  size={22}
                  color={colors.subText}
                  onPress={() => onSort(moveRow(entries, index, index - 1))}
                  accessibilityLabel={`${t('entry_up')} ${title}`}
                  testID={`arrange-${key}-up`}
                />
              ) : (
                <View style={styles.noButton} />
              )}
            </View>
          )
        }}
      />
    </View>
  )
}

/**
 * noButton fills the place of the up button in the first row, which has nothing above it to change
 * places with. Without it, whatever renderEnd draws there would stand further right than in the
 * other rows.
 */
const useStyles = createStyles(({ colors }) => ({
  list: { flexShrink: 1 },
  row: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  title: { flex: 1, paddingHorizontal: 8 },
  hidden: { color: colors.quietText },
  noButton: { width: 44 },
}))
