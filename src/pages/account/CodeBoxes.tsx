/*
 * Shows a code digit by digit while one transparent text field, stretched over the whole row,
 * takes the typing, pasting and autofill. The caller owns the code: the field reports cleaned text
 * through onChange, and the boxes are drawn from the value that comes back.
 */
import type { Ref } from 'react'
import { type TextInput, View } from 'react-native'
import { Input } from '@/kit/Input'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'

/**
 * Sets the number of boxes and the cut of the input; EmailMode also signs in at exactly this
 * length, so the three stay in step.
 */
export const CODE_LENGTH = 6

interface Props {
  code: string
  /** Gets the digits alone, at most six, however they were typed or pasted. */
  onChange: (code: string) => void
  /**
   * Read out for the field, as the boxes themselves are hidden from screen readers.
   */
  label: string
  /**
   * Reaches the real field, so that a caller can focus it again after clearing the code.
   */
  ref: Ref<TextInput>
}

/** A row of boxes, one for each digit, under a text field that is not seen. */
export function CodeBoxes({ code, onChange, label, ref }: Props) {
  const styles = useStyles()
  // The box at code.length is marked as next: with "123" that is index 3, the fourth box, and with
  // six digits none.
  return (
    <View style={styles.row}>
      {Array.from({ length: CODE_LENGTH }, (_, index) => (
        <View key={index} style={[styles.box, index === code.length && styles.next]} aria-hidden>
          <Text style={styles.digit}>{code[index] ?? ''}</Text>
        </View>
      ))}
      <Input
        ref={ref}
        style={styles.input}
        value={code}
        onChangeText={(text) => onChange(text.replace(/[^0-9]/g, '').slice(0, CODE_LENGTH))}
        accessibilityLabel={label}
        keyboardType="number-pad"
        autoComplete="one-time-code"
        autoFocus
        caretHidden
        selectionColor="transparent"
        testID="email-code"
      />
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  row: { flexDirection: 'row', gap: 8 },
  box: {
    flex: 1,
    height: 56,
    borderRadius: 14,
    borderWidth: 1,
    borderColor: colors.entryLine,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.entryInner,
  },
  next: { borderColor: colors.text },
  digit: { ...fonts.h2, fontWeight: '600' },
  input: { position: 'absolute', left: 0, top: 0, right: 0, bottom: 0, color: 'transparent' },
}))
