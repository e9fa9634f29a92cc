import { useState } from 'react'
import { View } from 'react-native'
import { IconButton } from '@/components/IconButton'
import { Icon } from '@/components/icons/Icon'
import { SortableFlatList } from '@/components/lists/SortableFlatList'
import { Text } from '@/components/Text'
import { points, scale } from '@/theme/scale'
import { createStyles, useTheme } from '@/theme/styles'

const NAMES = Array.from({ length: 40 }, (_, index) => `${index + 1}`)

/** Rows with a button, which a long press must leave alone. */
export function SortShowcase() {
  const styles = useStyles()
  const { colors } = useTheme()
  const [names, setNames] = useState(NAMES)
  return (
    <View style={styles.page}>
      <Text style={styles.order} numberOfLines={1} testID="order">
        {names.join(' ')}
      </Text>
      <SortableFlatList
        data={names}
        itemHeight={Number(scale(points(60)))}
        keyExtractor={(name) => name}
        onSortEnd={setNames}
        renderItem={({ item }) => (
          <View style={styles.row}>
            <Text style={styles.name}>书单 {item}</Text>
            <IconButton
              name="pencil-outline"
              size={20}
              accessibilityLabel="Edit"
              testID={`edit-${item}`}
            />
            <Icon name="dots-horizontal" size={20} color={colors.inactiveColor} />
          </View>
        )}
        testID="sortable"
      />
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  page: { flex: 1 },
  order: { ...fonts.body, color: colors.subText, padding: 8 },
  row: { flex: 1, flexDirection: 'row', alignItems: 'center', paddingHorizontal: points(16) },
  name: { flex: 1 },
}))
