import { createStyles } from '@/theme/styles'
import { Press } from './Press'
import { Text } from './Text'

interface Props {
  title: string
  onPress: () => void
  testID: string
}

/** A row of its own that ends something, such as a sign-in. */
export function SettingAction({ title, ...press }: Props) {
  const styles = useStyles()
  return (
    <Press {...press} style={styles.row}>
      <Text style={styles.title}>{title}</Text>
    </Press>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  row: { minHeight: 52, alignItems: 'center', justifyContent: 'center' },
  title: { ...fonts.title, fontWeight: 'bold', color: colors.dangerText },
}))
