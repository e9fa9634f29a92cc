/*
 * Lets forty rows be sorted by hand and prints their present order above the list. The order lives
 * in `names`: the list receives it as data and hands back the new one at the end of a sort, which
 * updates rows and printed line together.
 */
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { Icon } from '@/kit/icons/Icon'
import { SortableFlatList } from '@/kit/lists/SortableFlatList'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'

/**
 * The texts "1" to "40". Each must be unique, because it is the key of its row, its name and part
 * of the button's test id.
 */
const NAMES = Array.from({ length: 40 }, (_, index) => `${index + 1}`)

/** Rows with a button, which a long press must leave alone. */
export function SortShowcase() {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // `setNames` is handed over as the sort callback itself, so the list has to answer with the
  // whole array in its new order, not with the two positions of a move.
  const [names, setNames] = useState(NAMES)
  return (
    <View style={styles.page}>
      <Text style={styles.order} numberOfLines={1} testID="order">
        {names.join(' ')}
      </Text>
      <SortableFlatList
        data={names}
        itemHeight={60}
        keyExtractor={(name) => name}
        nameOf={(name) => name}
        onSortEnd={setNames}
        renderItem={({ item }) => (
          <View style={styles.row}>
            <Icon name="bookshelf" size={20} color={colors.quietText} />
            <Text style={styles.name}>List {item}</Text>
            <IconButton
              name="pencil-outline"
              size={20}
              accessibilityLabel={t('edit')}
              testID={`edit-${item}`}
            />
          </View>
        )}
        testID="sortable"
      />
    </View>
  )
}

/**
 * The row sets no height of its own; the 60 are given to the list as `itemHeight`. It fills its
 * parent, and the hairline below is the thinnest line the device draws.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  page: { flex: 1 },
  order: {
    ...fonts.body,
    color: colors.quietText,
    paddingHorizontal: 16,
    paddingVertical: 12,
    backgroundColor: colors.entryPanel,
  },
  row: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingLeft: 16,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.entryLine,
  },
  name: { flex: 1 },
}))
