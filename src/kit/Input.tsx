import { type Ref, useState } from 'react'
import { type StyleProp, TextInput, type TextInputProps, type TextStyle } from 'react-native'
import { caretAtEnd } from '@/platform/caret'
import { useTheme } from '@/theme/styles'

export interface InputProps extends Omit<TextInputProps, 'style'> {
  style?: StyleProp<TextStyle>
  ref?: Ref<TextInput>
  /** Takes no text while its form is sent. `readOnly` would take the focus and the phone's keyboard away. */
  held?: boolean
}

/** The bare text field: in the theme's colours and the user's font; its box shows the focus. */
export function Input({ style, held = false, ...props }: InputProps) {
  const { colors, fonts, dark } = useTheme()
  // The same object throughout: another one would move the caret again.
  const [caret] = useState(() => (props.autoFocus && props.value ? caretAtEnd(props.value) : {}))
  return (
    <TextInput
      allowFontScaling={false}
      placeholderTextColor={colors.quietText}
      selectionColor={colors.brandText}
      keyboardAppearance={dark ? 'dark' : 'light'}
      underlineColorAndroid="transparent"
      {...caret}
      {...props}
      {...(held && HELD)}
      style={[BARE, { color: held ? colors.quietText : colors.text }, fonts.title, style]}
    />
  )
}

// The value that it is given comes back whatever is typed.
const HELD = { onChangeText: undefined, onChange: undefined }

// `padding` would beat the more exact sides of `style`.
const BARE = {
  paddingHorizontal: 0,
  paddingVertical: 0,
  outlineWidth: 0,
  outlineStyle: 'solid',
} as const
