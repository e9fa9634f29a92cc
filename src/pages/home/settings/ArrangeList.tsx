import type { ReactNode } from 'react'
import { View } from 'react-native'
import { IconButton } from '@/components/IconButton'
import { SortableFlatList } from '@/components/lists/SortableFlatList'
import { moveRow } from '@/components/lists/sorting'
import { Text } from '@/components/Text'
import { useText } from '@/i18n/i18n'
import { points } from '@/theme/scale'
import { createStyles, useTheme } from '@/theme/styles'

const ROW_HEIGHT = 56

interface Look {
  key: string
  title: string
  hidden?: boolean
}

interface Props<T> {
  entries: readonly T[]
  lookOf: (entry: T) => Look
  /** Gets the whole list in its new order. */
  onSort: (entries: T[]) => void
  /** Without it the entries cannot be hidden. */
  onToggle?: (key: string) => void
  /** Between the title and the button that moves the entry up. */
  renderEnd?: (entry: T) => ReactNode
  testID: string
}

/** The entries of a sheet, which are put in order and shown or hidden. */
export function ArrangeList<T>({ entries, lookOf, onSort, onToggle, renderEnd, testID }: Props<T>) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  return (
    <View style={[styles.list, { height: entries.length * ROW_HEIGHT }]}>
      <SortableFlatList
        data={entries}
        itemHeight={ROW_HEIGHT}
        keyExtractor={(entry) => lookOf(entry).key}
        onSortEnd={onSort}
        isEdit
        renderItem={({ item, index }) => {
          const { key, title, hidden } = lookOf(item)
          const shown = !hidden
          return (
            <View style={styles.row} testID={`${testID}-${key}`}>
              {onToggle && (
                <IconButton
                  name={shown ? 'check-circle-outline' : 'checkbox-blank-circle-outline'}
                  color={shown ? colors.text : colors.inactiveColor}
                  onPress={() => onToggle(key)}
                  accessibilityRole="checkbox"
                  aria-checked={shown}
                  accessibilityLabel={title}
                  testID={`${testID}-${key}-shown`}
                />
              )}
              <Text style={[styles.title, !shown && styles.hidden]} numberOfLines={1}>
                {title}
              </Text>
              {renderEnd?.(item)}
              {index > 0 ? (
                <IconButton
                  name="arrow-up-thin-circle-outline"
                  onPress={() => onSort(moveRow(entries, index, index - 1))}
                  accessibilityLabel={`${t('entry_up')} ${title}`}
                  testID={`${testID}-${key}-up`}
                />
              ) : (
                <View style={styles.noButton} />
              )}
            </View>
          )
        }}
        testID={testID}
      />
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  list: { flexShrink: 1, marginHorizontal: points(8) },
  row: { flex: 1, flexDirection: 'row', alignItems: 'center', paddingLeft: points(4) },
  title: { flex: 1, paddingHorizontal: points(8) },
  hidden: { color: colors.subText },
  noButton: { width: points(44) },
}))
