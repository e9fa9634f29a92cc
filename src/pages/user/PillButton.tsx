import type { StyleProp, TextStyle, ViewStyle } from 'react-native'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'

interface Props {
  title: string
  /** Tells apart the buttons of several rows. */
  accessibilityLabel?: string
  onPress: () => void
  disabled?: boolean
  style?: StyleProp<ViewStyle>
  textStyle?: StyleProp<TextStyle>
  testID: string
}

/** A small button beside a person's name. */
export function PillButton({ title, style, textStyle, ...press }: Props) {
  const styles = useStyles()
  return (
    <Press {...press} style={[styles.pill, style]} hitSlop={HIT_SLOP}>
      <Text style={[styles.text, textStyle]} numberOfLines={1}>
        {title}
      </Text>
    </Press>
  )
}

const HIT_SLOP = { top: 6, bottom: 6, left: 4, right: 4 }

const useStyles = createStyles(({ colors, fonts }) => ({
  pill: {
    minHeight: 32,
    justifyContent: 'center',
    paddingHorizontal: 14,
    borderRadius: 16,
    backgroundColor: colors.entryInner,
  },
  text: { ...fonts.subtitle, fontWeight: '500' },
}))
