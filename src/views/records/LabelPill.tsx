import type { StyleProp, TextStyle, ViewStyle } from 'react-native'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import type { LabelRef } from '@/types/record'
import { navigation } from '@/utils/navigation'

interface Props {
  label: LabelRef
  style?: StyleProp<ViewStyle>
  textStyle?: StyleProp<TextStyle>
}

/** A label of a work; it leads to the other works that carry it. */
export function LabelPill({ label, style, textStyle }: Props) {
  const styles = useStyles()
  const { id, label: name, content } = label
  return (
    <Press
      style={[styles.label, style]}
      onPress={() => navigation.navigate('UserItemLabel', { id, label: name, content })}
      hitSlop={HIT_SLOP}
      // It lies within the work's own button, which keyboards and screen readers take as one.
      accessibilityRole="none"
      focusable={false}
      testID={`label-${id}`}
    >
      <Text style={[styles.text, textStyle]} numberOfLines={1}>
        {content}
      </Text>
    </Press>
  )
}

const HIT_SLOP = { top: 12, bottom: 12 }

const useStyles = createStyles(({ colors, fonts }) => ({
  label: {
    maxWidth: 117,
    paddingHorizontal: 7,
    paddingVertical: 2,
    borderRadius: 20,
    borderWidth: 1,
    borderColor: colors.quietText,
  },
  text: { ...fonts.body, color: colors.quietText },
}))
