import type { TextInputProps } from 'react-native'

/** For a field that has the focus from the start: who types at once goes on where its text ends. Phones do so. */
export const caretAtEnd = (_text: string): TextInputProps => ({})
