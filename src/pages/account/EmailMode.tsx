import { useRef, useState } from 'react'
import { Keyboard, type TextInput, View } from 'react-native'
import Animated, { FadeIn } from 'react-native-reanimated'
import { Button } from '@/components/Button'
import { Text } from '@/components/Text'
import { TextField } from '@/components/TextField'
import { useText } from '@/i18n/i18n'
import { emailLogin } from '@/services/account'
import { sendEmailCode } from '@/services/registration'
import { createStyles } from '@/theme/styles'
import { isEmail } from '@/utils/contact'
import { attempt } from './attempt'
import { BackButton } from './BackButton'
import { CODE_LENGTH, CodeBoxes } from './CodeBoxes'
import type { ModeProps } from './modes'
import { useForm } from './useForm'

/** Signs in with a code that comes by e-mail; a new address gets an account with it. */
export function EmailMode({ checkPolicy, onToggleLoginMode, onSuccessLogin }: ModeProps) {
  const styles = useStyles()
  const t = useText()
  const { form, change, isRight, errorOf } = useForm({ email: '' })
  const { email } = form
  /** Goes back to the server with the code; null until one was sent. */
  const [token, setToken] = useState<string | null>(null)
  const [code, setCode] = useState('')
  const codeInput = useRef<TextInput>(null)

  const send = async () => {
    if (!isRight([['email', !isEmail(email), 'login_email_required']]) || !checkPolicy()) return
    await attempt(async () => {
      const answer = await sendEmailCode(email)
      setToken(answer.token ?? '')
    }, 'login_email_send_fail')
  }

  const takeCode = async (next: string) => {
    setCode(next)
    if (next.length < CODE_LENGTH) return
    Keyboard.dismiss()
    if (!token) return
    const signIn = async () => onSuccessLogin(await emailLogin(email, next, token))
    if (await attempt(signIn, 'login_code_invalid')) return
    setCode('')
    codeInput.current?.focus()
  }

  return (
    <View style={styles.panel} role="form">
      <BackButton onPress={() => onToggleLoginMode('quick')} />
      {token === null ? (
        <>
          <TextField
            value={email}
            onChangeText={(text) => change({ email: text })}
            placeholder={t('login_email_placeholder')}
            error={errorOf('email')}
            keyboardType="email-address"
            autoCapitalize="none"
            autoComplete="email"
            autoFocus
            returnKeyType="send"
            onSubmitEditing={send}
            testID="email"
          />
          <Button title={t('login_send_code')} onPress={send} testID="email-send" />
        </>
      ) : (
        <Animated.View style={styles.panel} entering={FadeIn.duration(200)}>
          <Text style={styles.tip} accessibilityLiveRegion="polite">
            {t('login_code_sent_to', { email })}
          </Text>
          <CodeBoxes
            ref={codeInput}
            code={code}
            onChange={takeCode}
            label={t('login_code_placeholder')}
          />
        </Animated.View>
      )}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  panel: { gap: 12 },
  tip: { ...fonts.subtitle, color: colors.subText },
}))
