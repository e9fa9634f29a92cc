/*
 * Draws a text box whose value is held by the parent, with state of its own just for focus and for
 * whether a password is hidden. Typing and clearing both go through the parent's onChangeText. The
 * end of the box shows an eye for a password, or else a button that clears the text, if there is
 * text and it may be edited. An error colours the border and is told to screen readers.
 */
import { type ReactNode, useRef, useState } from 'react'
import { type TextInput, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { createStyles, useTheme } from '@/theme/styles'
import { IconButton } from './IconButton'
import { Input, type InputProps } from './Input'
import { Text } from './Text'

const SHOW: Words = { en: 'Show password', zh_cn: '显示密码', zh_tw: '顯示密碼' }
const HIDE: Words = { en: 'Hide password', zh_cn: '隐藏密码', zh_tw: '隱藏密碼' }

/**
 * The style and the ref are left out because the field sets them itself, and defaultValue because
 * the value is required and comes from the parent.
 */
interface TextFieldProps extends Omit<InputProps, 'style' | 'defaultValue' | 'ref'> {
  value: string
  onChangeText: (text: string) => void
  label?: string
  /** What is wrong with the text; empty when nothing is. */
  error?: string
  /** At the end of the box, such as the button that asks for a code. */
  rightComponent?: ReactNode
}

/** One line of text in a box: with a label, a message of what is wrong, and an eye for passwords. */
export function TextField({
  label,
  error = '',
  rightComponent,
  secureTextEntry = false,
  testID = 'text-field',
  ...props
}: TextFieldProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const say = useOwnWords()
  // Needed to give the focus back once the text has been cleared.
  const input = useRef<TextInput>(null)
  const [focused, setFocused] = useState(false)
  // The prop gives just the first value; from then on the eye decides. A later change of the prop
  // swaps the eye and the clear button but does not hide or show the text.
  const [hidden, setHidden] = useState(secureTextEntry)

  return (
    <View style={styles.field}>
      {label && <Text style={styles.label}>{label}</Text>}
      <View style={[styles.box, focused && styles.focused, error !== '' && styles.wrong]}>
        <Input
          accessibilityLabel={label ?? props.placeholder}
          {...props}
          ref={input}
          style={styles.input}
          secureTextEntry={hidden}
          onFocus={(event) => {
            // This handler stands after the spread props and so replaces the caller's, which
            // therefore has to be called from here. The same goes for onBlur.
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
          <IconButton
            name="close-circle"
            size={18}
            color={colors.quietText}
            onPress={() => {
              // The parent holds the value, so clearing means telling it of an empty text. The
              // press can take the focus from the input, and the next line returns it so that
              // typing can go on.
              props.onChangeText('')
              input.current?.focus()
            }}
            accessibilityLabel={t('entry_clear_date')}
            testID={`${testID}-clear`}
          />
        )}
        {secureTextEntry && (
          <IconButton
            name={hidden ? 'eye-off-outline' : 'eye-outline'}
            size={20}
            color={colors.quietText}
            onPress={() => setHidden(!hidden)}
            accessibilityLabel={say(hidden ? SHOW : HIDE)}
            testID={`${testID}-eye`}
          />
        )}
        {rightComponent}
      </View>
      {error !== '' && (
        <Text style={styles.error} accessibilityRole="alert" testID={`${testID}-error`}>
          {error}
        </Text>
      )}
    </View>
  )
}

/**
 * The box has a border from the start, in the colour of its own ground, so that focus or an error
 * changes the colour and does not shift the text. In the box's list of styles the error comes
 * after the focus and wins when both hold.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  field: { gap: 6 },
  label: { ...fonts.subtitle, color: colors.quietText },
  box: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    paddingRight: 2,
    borderRadius: 14,
    borderWidth: 1,
    borderColor: colors.entryInner,
    backgroundColor: colors.entryInner,
  },
  input: { ...fonts.title, flex: 1, alignSelf: 'stretch', paddingHorizontal: 14 },
  focused: { borderColor: colors.brandText },
  wrong: { borderColor: colors.dangerText },
  error: { ...fonts.body, color: colors.dangerText },
}))
