import { type ReactNode, useRef, useState } from 'react'
import type { TextInput } from 'react-native'
import { useText } from '@/i18n/i18n'
import { createStyles, useTheme } from '@/theme/styles'
import { ClearButton } from './ClearButton'
import { FieldBox, type FieldBoxProps } from './FieldBox'
import { IconButton } from './IconButton'
import { Input, type InputProps } from './Input'

interface TextFieldProps
  extends Omit<InputProps, 'style' | 'defaultValue' | 'ref'>,
    Pick<FieldBoxProps, 'label' | 'icon' | 'error'> {
  value: string
  onChangeText: (text: string) => void
  /** At the end of the box, such as the button that asks for a code. */
  rightComponent?: ReactNode
}

/** Text to be typed into a box, which can be cleared; passwords have an eye. */
export function TextField({
  label,
  icon,
  error = '',
  rightComponent,
  secureTextEntry = false,
  testID = 'text-field',
  ...props
}: TextFieldProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const input = useRef<TextInput>(null)
  const [focused, setFocused] = useState(false)
  const [hidden, setHidden] = useState(secureTextEntry)

  return (
    <FieldBox label={label} icon={icon} error={error} focused={focused} testID={testID}>
      <Input
        accessibilityLabel={label ?? props.placeholder}
        {...props}
        ref={input}
        style={[styles.input, props.multiline && styles.lines]}
        secureTextEntry={hidden}
        onFocus={(event) => {
          setFocused(true)
          props.onFocus?.(event)
        }}
        onBlur={(event) => {
          setFocused(false)
          props.onBlur?.(event)
        }}
        aria-invalid={error !== ''}
        testID={testID}
      />
      {props.value !== '' && !props.readOnly && !secureTextEntry && (
        <ClearButton
          onPress={() => {
            props.onChangeText('')
            input.current?.focus()
          }}
          testID={`${testID}-clear`}
        />
      )}
      {secureTextEntry && (
        <IconButton
          name={hidden ? 'eye-off-outline' : 'eye-outline'}
          size={20}
          color={colors.quietText}
          onPress={() => setHidden(!hidden)}
          accessibilityLabel={t(hidden ? 'password_show' : 'password_hide')}
          testID={`${testID}-eye`}
        />
      )}
      {rightComponent}
    </FieldBox>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  input: { ...fonts.title, flex: 1, alignSelf: 'stretch', paddingHorizontal: 14 },
  lines: { minHeight: 96, paddingVertical: 14, textAlignVertical: 'top' },
}))
