import type { ComponentProps } from 'react'
import { useText } from '@/i18n/i18n'
import { TextField } from '@/kit/TextField'
import { CodeField } from './CodeField'
import type { EmailForm } from './forms'
import { NEXT_FIELD } from './key-order'

interface Props {
  form: EmailForm
  change: (patch: Partial<EmailForm>) => void
  errorOf: (field: keyof EmailForm) => string
  sendCode: () => Promise<boolean>
  /** Whether the address is the name of an account, or a new one for it. */
  autoComplete: 'username' | 'email'
  /** What the return key does after the code. */
  codeKey?: Partial<ComponentProps<typeof TextField>>
}

/** An e-mail address and the code that proves it. */
export function EmailFields({
  form,
  change,
  errorOf,
  sendCode,
  autoComplete,
  codeKey = NEXT_FIELD,
}: Props) {
  const t = useText()
  return (
    <>
      <TextField
        {...NEXT_FIELD}
        value={form.email}
        onChangeText={(text) => change({ email: text.trim() })}
        placeholder={t('login_email_placeholder')}
        error={errorOf('email')}
        keyboardType="email-address"
        autoCapitalize="none"
        autoComplete={autoComplete}
        testID="email"
      />
      <CodeField
        {...codeKey}
        value={form.code}
        onChangeText={(code) => change({ code })}
        placeholder={t('login_code_placeholder')}
        error={errorOf('code')}
        maxLength={6}
        sendLabel={t('login_send_code')}
        send={sendCode}
      />
    </>
  )
}
