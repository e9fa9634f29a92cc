import { ScrollView, View } from 'react-native'
import { Icon, type IconName } from '@/kit/icons/Icon'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'

interface Props {
  icon?: IconName
  title: string
  message?: string
  testID: string
}

/** What a centred dialog says above its buttons; a long message scrolls. */
export function DialogText({ icon, title, message, testID }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  return (
    <ScrollView style={styles.scroll} contentContainerStyle={styles.texts} bounces={false}>
      {icon && (
        <View style={styles.disc}>
          <Icon name={icon} size={28} color={colors.brandText} />
        </View>
      )}
      <Text style={styles.title} accessibilityRole="header" testID={`${testID}-title`}>
        {title}
      </Text>
      {message && (
        <Text style={styles.message} testID={`${testID}-message`}>
          {message}
        </Text>
      )}
    </ScrollView>
  )
}

/** The box around it, and buttons below each other. */
export const useDialogBox = createStyles(() => ({
  box: { width: '80%', maxWidth: 360, padding: 20, gap: 20 },
  // The answer that changes nothing comes first for keys and screen readers, and lies at the bottom.
  column: { flexDirection: 'column-reverse', gap: 8 },
}))

const useStyles = createStyles(({ colors, fonts }) => ({
  scroll: { flexGrow: 0 },
  texts: { gap: 8 },
  disc: {
    alignSelf: 'center',
    width: 56,
    height: 56,
    marginBottom: 8,
    borderRadius: 28,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.entryInner,
  },
  title: { ...fonts.h4, fontWeight: '600', textAlign: 'center' },
  message: { ...fonts.subtitle, color: colors.quietText, textAlign: 'center' },
}))
