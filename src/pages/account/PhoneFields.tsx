import type { RefObject } from 'react'
import { CodeField } from '@/components/CodeField'
import { PhoneField } from '@/components/PhoneField'
import { TextField } from '@/components/TextField'
import { VerificationCode, type VerificationCodeHandle } from '@/components/VerificationCode'
import { useText } from '@/i18n/i18n'
import type { PhoneForm } from './forms'
import { LAST_FIELD, NEXT_FIELD } from './key-order'

interface Props {
  placeholders: { password: string; confirmation: string }
  form: PhoneForm
  change: (patch: Partial<PhoneForm>) => void
  errorOf: (field: keyof PhoneForm) => string
  sendCode: () => Promise<boolean>
  captcha: RefObject<VerificationCodeHandle | null>
  submit: () => void
}

/** A new password, and the proof of the phone number that it belongs to. */
export function PhoneFields({
  placeholders,
  form,
  change,
  errorOf,
  sendCode,
  captcha,
  submit,
}: Props) {
  const t = useText()
  return (
    <>
      <TextField
        {...NEXT_FIELD}
        value={form.password}
        onChangeText={(password) => change({ password })}
        placeholder={placeholders.password}
        error={errorOf('password')}
        secureTextEntry
        autoCapitalize="none"
        autoComplete="new-password"
        testID="password"
      />
      <TextField
        {...NEXT_FIELD}
        value={form.confirmation}
        onChangeText={(confirmation) => change({ confirmation })}
        placeholder={placeholders.confirmation}
        error={errorOf('confirmation')}
        secureTextEntry
        autoCapitalize="none"
        autoComplete="new-password"
        testID="confirmation"
      />
      <PhoneField
        {...NEXT_FIELD}
        value={form.phone}
        onChangeText={(phone) => change({ phone })}
        error={errorOf('phone')}
        // Password managers keep the password under this name.
        autoComplete="username"
      />
      <TextField
        {...NEXT_FIELD}
        value={form.captcha}
        onChangeText={(text) => change({ captcha: text })}
        // Beside the picture a placeholder has no room for these words in every language.
        label={t('register_verify_code_placeholder')}
        error={errorOf('captcha')}
        autoCapitalize="characters"
        autoCorrect={false}
        autoComplete="off"
        rightComponent={<VerificationCode ref={captcha} />}
        testID="captcha"
      />
      <CodeField
        {...LAST_FIELD}
        value={form.code}
        onChangeText={(code) => change({ code })}
        placeholder={t('register_verify_code_check')}
        error={errorOf('code')}
        onSubmitEditing={submit}
        sendLabel={t('login_get_verify_code')}
        send={sendCode}
        delay={1}
        onCountdownEnd={() => captcha.current?.refresh()}
      />
    </>
  )
}
