import type { ComponentProps, RefObject } from 'react'
import { useText } from '@/i18n/i18n'
import { TextField } from '@/kit/TextField'
import { CodeField } from './CodeField'
import type { PhoneProof } from './forms'
import { LAST_FIELD, NEXT_FIELD } from './key-order'
import { PhoneField } from './PhoneField'
import { VerificationCode, type VerificationCodeHandle } from './VerificationCode'

export interface PhoneProofFieldsProps {
  form: PhoneProof
  change: (patch: Partial<PhoneProof>) => void
  errorOf: (field: keyof PhoneProof) => string
  sendCode: () => Promise<boolean>
  captcha: RefObject<VerificationCodeHandle | null>
  submit: () => void
  /** What the browser takes the number for. */
  autoComplete?: ComponentProps<typeof PhoneField>['autoComplete']
}

/** A phone number with the code of an SMS, which goes out for the code of a picture. */
export function PhoneProofFields({
  form,
  change,
  errorOf,
  sendCode,
  captcha,
  submit,
  autoComplete = 'tel-national',
}: PhoneProofFieldsProps) {
  const t = useText()
  return (
    <>
      <PhoneField
        {...NEXT_FIELD}
        value={form.phone}
        onChangeText={(phone) => change({ phone })}
        error={errorOf('phone')}
        autoComplete={autoComplete}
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
