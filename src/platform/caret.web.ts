import type { TextInputProps } from 'react-native'

/** Browsers would begin before the text. */
export const caretAtEnd = (text: string): TextInputProps => ({
  selection: { start: text.length, end: text.length },
})
