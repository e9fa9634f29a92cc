/*
 * Fills the place of an empty list, with a spinner while entries may still come and with the plain
 * empty view otherwise.
 */
import { ActivityIndicator, View } from 'react-native'
import { EmptyView } from '@/components/lists/EmptyView'
import { Text } from '@/components/Text'
import { createStyles, useTheme } from '@/theme/styles'

export interface ListEmptyViewProps {
  /** "empty" by default. */
  text?: string
  /** More may still come. */
  refreshing?: boolean
}

/** Stands in the place of a list without entries. */
export function ListEmptyView({ text, refreshing = false }: ListEmptyViewProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  // A missing `text` is passed on as it is, so the default wording comes from `EmptyView`.
  if (!refreshing) return <EmptyView text={text} />
  // There is no default wording here: without `text` the spinner stands alone.
  return (
    <View style={styles.place} testID="empty-refreshing">
      <ActivityIndicator color={colors.text} />
      {text && <Text style={styles.text}>{text}</Text>}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  place: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 32 },
  text: { ...fonts.subtitle, color: colors.subText, textAlign: 'center' },
}))
