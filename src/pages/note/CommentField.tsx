import type { ReactNode, Ref } from 'react'
import { type TextInput, View } from 'react-native'
import { Button } from '@/kit/Button'
import { Input } from '@/kit/Input'
import { createStyles } from '@/theme/styles'

export interface CommentFieldProps {
  text: string
  placeholder: string
  onChange: (text: string) => void
  onSend: () => void
  /** What the return key does; without it, it begins a new line. */
  onReturn?: () => void
  autoFocus?: boolean
  inputRef?: Ref<TextInput>
  /** At the end of the field. */
  children?: ReactNode
}

const MOST_CHARACTERS = 200

/** Where a comment is written and sent. */
export function CommentField({
  text,
  placeholder,
  onChange,
  onSend,
  onReturn,
  autoFocus = false,
  inputRef,
  children,
}: CommentFieldProps) {
  const styles = useStyles()
  return (
    <View style={styles.row}>
      <View style={styles.box}>
        <Input
          ref={inputRef}
          style={[styles.input, GROWS]}
          value={text}
          onChangeText={onChange}
          placeholder={placeholder}
          accessibilityLabel={placeholder}
          maxLength={MOST_CHARACTERS}
          multiline
          autoFocus={autoFocus}
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete="off"
          spellCheck={false}
          returnKeyType="send"
          submitBehavior={onReturn ? 'blurAndSubmit' : 'newline'}
          // Browsers know only this one, and need it to report the return key.
          blurOnSubmit={onReturn !== undefined}
          onSubmitEditing={onReturn}
          testID="comment-field"
        />
        {children}
      </View>
      <Button title="发送" onPress={onSend} style={styles.send} testID="comment-field-send" />
    </View>
  )
}

// Text areas of browsers do not grow by themselves.
const GROWS: object = { fieldSizing: 'content' }

const useStyles = createStyles(({ colors, fonts }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'flex-end',
    gap: 8,
    padding: 8,
    paddingLeft: 12,
    borderTopWidth: 1,
    borderTopColor: colors.entryLine,
  },
  box: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 44,
    borderRadius: 22,
    backgroundColor: colors.entryInner,
  },
  input: {
    ...fonts.title,
    flex: 1,
    maxHeight: 120,
    // Long texts scroll within it, clear of the round corners.
    marginVertical: 6,
    paddingVertical: 6,
    paddingHorizontal: 16,
  },
  send: { minHeight: 44 },
}))
