/*
 * Renders a row of links, one for each entry in `LINKS`, and reports the pressed document through
 * `onPress`. It keeps no state: the parent decides whether to open a dialog or swap the page.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import type { DocumentType } from './PolicyDocument'

/**
 * Pairs of document type and translation key, in the order shown. `as const` keeps the literals,
 * so `type` is accepted as a `DocumentType` and not just a string.
 */
const LINKS = [
  ['privacy', 'policy_view_privacy'],
  ['agreement', 'policy_view_user_agreement'],
] as const

/** The way to both documents, below the one that is shown. */
export function PolicyLinks({ onPress }: { onPress: (type: DocumentType) => void }) {
  const styles = useStyles()
  const t = useText()
  return (
    <View style={styles.row}>
      {LINKS.map(([type, key]) => (
        <Press
          key={type}
          style={styles.link}
          onPress={() => onPress(type)}
          accessibilityRole="link"
          testID={`policy-view-${type}`}
        >
          <Text style={styles.text}>{t(key)}</Text>
        </Press>
      ))}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: 16 },
  link: { minHeight: 44, justifyContent: 'center' },
  text: {
    ...fonts.body,
    color: colors.brandText,
    fontWeight: 'bold',
    textDecorationLine: 'underline',
  },
}))
