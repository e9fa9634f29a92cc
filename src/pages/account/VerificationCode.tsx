import { type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Gradient } from '@/kit/Gradient'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { type CodeMode, createTextStyle, randomCode } from './random-code'

const GROUND = ['#fff', '#ddd', '#3F618F']

export interface VerificationCodeHandle {
  /** Whether the text is the code on screen, in small letters or capitals. */
  check(text?: string): boolean
  /** Draws another code in a moment. */
  refresh(): void
}

interface Props {
  ref?: Ref<VerificationCodeHandle>
  /** The ground's colours, from the left to the right. */
  bgColor?: readonly string[]
  codeLength?: number
  mode?: CodeMode
  /** Milliseconds from a refresh to the new code. */
  time?: number
}

/** A short code drawn as a small picture, to be typed by the user. It never leaves the device. */
export function VerificationCode({
  ref,
  bgColor = GROUND,
  codeLength = 4,
  mode = 'letter',
  time = 200,
}: Props) {
  const styles = useStyles()
  const t = useText()
  const draw = () =>
    randomCode(mode, codeLength).map((sign) => ({ sign, style: createTextStyle() }))
  const [code, setCode] = useState(draw)
  const waiting = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(waiting.current), [])

  const text = code.map(({ sign }) => sign).join('')
  const refresh = () => {
    clearTimeout(waiting.current)
    waiting.current = setTimeout(() => setCode(draw()), time)
  }
  const check = (typed = '') => typed.toLowerCase() === text.toLowerCase()
  useImperativeHandle(ref, () => ({ check, refresh }))

  return (
    <Press
      style={styles.box}
      onPress={refresh}
      hitSlop={4}
      accessibilityLabel={t('account_verification_picture')}
      testID="verification-code"
    >
      <Gradient colors={bgColor} style={styles.ground} />
      <View style={styles.code}>
        {code.map(({ sign, style }, index) => (
          <Text key={index} style={[styles.sign, style]}>
            {sign}
          </Text>
        ))}
      </View>
    </Press>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  box: {
    width: 112,
    height: 40,
    borderRadius: 10,
    overflow: 'hidden',
    justifyContent: 'center',
  },
  ground: { position: 'absolute', left: 0, top: 0, right: 0, bottom: 0 },
  code: { flexDirection: 'row', justifyContent: 'center', gap: 3 },
  sign: { ...fonts.face, fontSize: 24, lineHeight: 30, fontWeight: 'bold' },
}))
