import { useEffect, useEffectEvent } from 'react'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { useAlone } from '@/kit/useAlone'
import { createStyles } from '@/theme/styles'
import { useCountdown } from './useCountdown'

/** What the button counts down from. */
const SECONDS = 60

export interface SendCodeProps {
  /** The name of the button. */
  sendLabel: string
  /** Answers whether a code went out; the next one can be asked for after a minute. */
  send: () => Promise<boolean>
  /** Seconds for which the button still shows its name, before it counts. */
  delay?: number
  onCountdownEnd?: () => void
}

interface Props extends SendCodeProps {
  /** One went out just before the button came. It stands alone, and so keeps its name while it counts. */
  sent?: boolean
  testID: string
}

/** Sends a code, at most one a minute. */
export function SendCodeButton({
  sendLabel,
  send,
  delay = 0,
  onCountdownEnd,
  sent = false,
  testID,
}: Props) {
  const styles = useStyles()
  const { left, start } = useCountdown()
  const { busy, alone } = useAlone()
  const waits = busy || left > 0
  const rest = sent ? `${sendLabel} (${left}s)` : `${left}s`

  const count = () => start(SECONDS + delay, onCountdownEnd)
  const begin = useEffectEvent(() => {
    if (sent) count()
  })
  useEffect(() => begin(), [])
  const press = () =>
    alone(async () => {
      if (await send()) count()
    })
  return (
    <Press style={styles.button} onPress={() => void press()} aria-disabled={waits} testID={testID}>
      <Text style={[styles.name, waits && styles.waiting]}>
        {left > 0 && left <= SECONDS ? rest : sendLabel}
      </Text>
    </Press>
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
