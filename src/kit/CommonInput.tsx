import { useState } from 'react'
import { TextField } from './TextField'

interface CommonInputProps {
  placeholder?: string
  /** Only the text to begin with; the field keeps its own. */
  value?: string
  onChangeText?: (text: string) => void
  maxLength?: number
  testID?: string
}

/** A text field for dialogs that ask for one thing: it has the focus at once. */
export function CommonInput({ value = '', onChangeText, ...props }: CommonInputProps) {
  const [text, setText] = useState(value)
  return (
    <TextField
      {...props}
      value={text}
      onChangeText={(next) => {
        setText(next)
        onChangeText?.(next)
      }}
      autoFocus
    />
  )
}
