/*
 * Shows that a search is still running: a small spinner, the loading text and the names of the
 * sources that are still to answer.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'

interface Props {
  /** Those that have not answered yet; none while it is too early to say. */
  sources: readonly string[]
}

/**
 * With no sources the last line is left out. The test `length > 0` yields false, which draws
 * nothing, while a bare 0 would be a number outside a Text.
 */
export function SearchWaiting({ sources }: Props) {
  const styles = useStyles()
  const t = useText()
  return (
    <View style={styles.waiting} testID="search-waiting">
      <Spinner size="small" />
      <Text style={styles.text}>{t('loading')}</Text>
      {sources.length > 0 && <Text style={styles.text}>{sources.join('、')}</Text>}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  waiting: { minHeight: 100, alignItems: 'center', justifyContent: 'center', gap: 8, padding: 16 },
  text: { ...fonts.body, color: colors.quietText, textAlign: 'center' },
}))
