import type { ReactNode } from 'react'
import { View } from 'react-native'
import { EmptyView } from '@/kit/lists/EmptyView'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'

interface Props {
  /** "empty" by default. */
  text?: string
  /** More may still come. */
  refreshing?: boolean
  /** What to do about it. */
  children?: ReactNode
}

/** Stands in the place of a list without entries. */
export function ListEmptyView({ text, refreshing = false, children }: Props) {
  const styles = useStyles()
  if (!refreshing) return <EmptyView text={text}>{children}</EmptyView>
  return (
    <View style={styles.place} testID="empty-refreshing">
      <Spinner />
      {text && <Text style={styles.text}>{text}</Text>}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  place: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 32 },
  text: { ...fonts.subtitle, color: colors.quietText, textAlign: 'center' },
}))
