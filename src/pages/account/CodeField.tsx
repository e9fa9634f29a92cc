import type { ComponentProps } from 'react'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { TextField } from '@/kit/TextField'
import { useAlone } from '@/kit/useAlone'
import { createStyles } from '@/theme/styles'
import { useCountdown } from './useCountdown'

/** What the button counts down from. */
const SECONDS = 60

interface CodeFieldProps extends Omit<ComponentProps<typeof TextField>, 'rightComponent'> {
  /** The name of the button that sends the code. */
  sendLabel: string
  /** Answers whether a code went out; the next one can be asked for after a minute. */
  send: () => Promise<boolean>
  /** Seconds for which the button still shows its name, before it counts. */
  delay?: number
  onCountdownEnd?: () => void
}

/** For a code that proves a phone number or an e-mail address, with the button that sends it. */
export function CodeField({
  sendLabel,
  send,
  delay = 0,
  onCountdownEnd,
  testID = 'code',
  ...field
}: CodeFieldProps) {
  const styles = useStyles()
  const { left, start } = useCountdown()
  const { busy, alone } = useAlone()
  const waits = busy || left > 0

  const press = () =>
    alone(async () => {
      if (await send()) start(SECONDS + delay, onCountdownEnd)
    })
  return (
    <TextField
      keyboardType="number-pad"
      autoComplete="one-time-code"
      {...field}
      testID={testID}
      rightComponent={
        <Press
          style={styles.button}
          onPress={waits ? undefined : () => void press()}
          aria-disabled={waits}
          testID={`${testID}-send`}
        >
          <Text style={[styles.name, waits && styles.waiting]}>
            {left > 0 && left <= SECONDS ? `${left}s` : sendLabel}
          </Text>
        </Press>
      }
    />
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  button: {
    minHeight: 44,
    minWidth: 64,
    paddingHorizontal: 12,
    alignItems: 'center',
    justifyContent: 'center',
  },
  name: { ...fonts.subtitle, color: colors.brandText, fontWeight: '600' },
  waiting: { color: colors.quietText, fontVariant: ['tabular-nums'] },
}))
