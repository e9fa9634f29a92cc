import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'

interface HeaderActionProps {
  title: string
  onPress: () => void
  testID: string
}

/** A word on the right of a header that does something. */
export function HeaderAction({ title, onPress, testID }: HeaderActionProps) {
  const styles = useStyles()
  return (
    <Press style={styles.action} onPress={onPress} testID={testID}>
      <Text style={styles.text}>{title}</Text>
    </Press>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  action: {
    minWidth: 44,
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 14,
  },
  text: { ...fonts.subtitle, color: colors.brandText },
}))
