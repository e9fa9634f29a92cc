import type { ComponentProps } from 'react'
import { TextField } from '@/kit/TextField'
import { SendCodeButton, type SendCodeProps } from './SendCodeButton'

type CodeFieldProps = Omit<ComponentProps<typeof TextField>, 'rightComponent'> & SendCodeProps

/** For a code that proves a phone number or an e-mail address, with the button that sends it. */
export function CodeField({
  sendLabel,
  send,
  delay,
  onCountdownEnd,
  testID = 'code',
  ...field
}: CodeFieldProps) {
  const sending = { sendLabel, send, delay, onCountdownEnd }
  return (
    <TextField
      keyboardType="number-pad"
      autoComplete="one-time-code"
      {...field}
      testID={testID}
      rightComponent={<SendCodeButton {...sending} testID={`${testID}-send`} />}
    />
  )
}
