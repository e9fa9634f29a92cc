/*
 * Signs in by e-mail in two steps within one panel, and the token decides which is shown: the
 * address field while it is null, the code boxes once a code was sent. Sending stores the token,
 * and the sixth digit starts the sign-in without a button. A failed sign-in empties the boxes and
 * keeps the token, so the user can type again or ask for another code.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { Keyboard, type TextInput, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Text } from '@/kit/Text'
import { TextField } from '@/kit/TextField'
import { emailLogin } from '@/services/account'
import { sendEmailCode } from '@/services/registration'
import { createStyles } from '@/theme/styles'
import { isEmail } from '@/utils/contact'
import { Appear } from './Appear'
import { attempt, codeFailure } from './attempt'
import { BackButton } from './BackButton'
import { CODE_LENGTH, CodeBoxes } from './CodeBoxes'
import { Form } from './Form'
import type { ModeProps } from './modes'
import { SendCodeButton } from './SendCodeButton'
import { useForm } from './useForm'

/** Signs in with a code that comes by e-mail; a new address gets an account with it. */
export function EmailMode({ checkPolicy, onToggleLoginMode, onSuccessLogin }: ModeProps) {
  const styles = useStyles()
  const t = useText()
  const { form, change, isRight, errorOf } = useForm({ email: '' })
  // Stays as it was in the second step, where no field changes it, so sending again and signing in
  // use the address the code went to.
  const { email } = form
  /** Goes back to the server with the code; null until one was sent. */
  const [token, setToken] = useState<string | null>(null)
  const [code, setCode] = useState('')
  const codeInput = useRef<TextInput>(null)

  // Answers whether a code went out, which sendAgain relies on. The policy is asked about only
  // once the address is valid, as the second check is skipped when the first fails.
  const send = async (): Promise<boolean> => {
    if (!isRight([['email', !isEmail(email), 'login_email_required']]) || !checkPolicy()) {
      return false
    }
    return attempt(async () => {
      const answer = await sendEmailCode(email)
      // Reached only after the server has answered, so a failed repeat leaves the earlier token in
      // place.
      setToken(answer.token ?? '')
    }, 'login_email_send_fail')
  }
  const sendAgain = async (): Promise<boolean> => {
    const isSent = await send()
    // Digits typed for the earlier code do not belong to the new token; when sending failed they
    // stay.
    if (isSent) {
      setCode('')
      codeInput.current?.focus()
    }
    return isSent
  }

  // An effect event reads the latest address, code and token without making them reasons to run: a
  // new token alone does not sign in.
  const signIn = useEffectEvent(async () => {
    Keyboard.dismiss()
    if (!token) return
    const enter = async () => onSuccessLogin(await emailLogin(email, code, token))
    if (await attempt(enter, codeFailure)) return
    // Emptying the boxes also makes the same six digits count as a change when they are typed
    // again.
    setCode('')
    codeInput.current?.focus()
  })
  // Phones may fill in the same code twice.
  useEffect(() => {
    // The effect also runs at the start, for each digit and after clearing; those shorter codes
    // end here.
    if (code.length === CODE_LENGTH) void signIn()
  }, [code])

  // In the second step submitting only puts the keyboard away, as the full code has already
  // started the sign-in.
  return (
    <Form style={styles.panel} onSubmit={token === null ? send : Keyboard.dismiss}>
      <BackButton onPress={() => onToggleLoginMode('quick')} />
      {token === null ? (
        <>
          <TextField
            value={email}
            onChangeText={(text) => change({ email: text.trim() })}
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
          <Text style={styles.hint}>{t('account_email_new')}</Text>
        </>
      ) : (
        <Appear>
          <Text style={styles.tip} accessibilityLiveRegion="polite">
            {t('login_code_sent_to', { email })}
          </Text>
          <CodeBoxes
            ref={codeInput}
            code={code}
            onChange={setCode}
            label={t('login_code_placeholder')}
          />
          <View style={styles.again}>
            <SendCodeButton
              sendLabel={t('account_code_again')}
              send={sendAgain}
              sent
              testID="email-again"
            />
          </View>
        </Appear>
      )}
    </Form>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  panel: { gap: 12 },
  hint: { ...fonts.subtitle, color: colors.quietText, textAlign: 'center' },
  again: { alignItems: 'center', marginTop: 4 },
  tip: { ...fonts.subtitle, color: colors.quietText, marginBottom: 12 },
}))
