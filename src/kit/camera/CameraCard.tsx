import { View } from 'react-native'
import { Button } from '@/kit/Button'
import { Icon } from '@/kit/icons/Icon'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'

interface Props {
  text: string
  /** What the user can do about it. */
  action?: { title: string; run: () => void }
}

/** Stands in the place of the camera while it cannot be used. */
export function CameraCard({ text, action }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  return (
    <View style={styles.room}>
      <View style={styles.card} testID="qr-scan-card">
        <Icon name="camera-outline" size={40} color={colors.quietText} />
        <Text style={styles.text}>{text}</Text>
        {action && <Button title={action.title} onPress={action.run} testID="qr-scan-permission" />}
      </View>
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  room: { flex: 1, alignSelf: 'stretch', alignItems: 'center', justifyContent: 'center' },
  card: {
    width: '100%',
    maxWidth: 360,
    alignItems: 'center',
    gap: 16,
    padding: 24,
    borderRadius: 14,
    backgroundColor: colors.card,
  },
  text: { ...fonts.title, textAlign: 'center' },
}))
