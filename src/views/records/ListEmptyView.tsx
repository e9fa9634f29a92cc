import type { ReactNode } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { EmptyView } from '@/kit/lists/EmptyView'
import { LoadAgain } from '@/kit/lists/LoadAgain'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { useMissingRecord } from './useMissingRecord'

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
  const t = useText()
  const fetchRecord = useMissingRecord()
  // This comes before both other cases because without the record an empty list does not mean that
  // there are no entries. The caller's text and children are left out here.
  if (fetchRecord) return <LoadAgain load={fetchRecord} text={t('record_missing')} />
  if (!refreshing) return <EmptyView text={text}>{children}</EmptyView>
  // Children appear in EmptyView alone, so nothing is offered to do while entries may still
  // arrive.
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
