/*
 * Puts two password fields above the phone number and its codes, for the screens that set a
 * password by phone. It holds no state: values, errors and changes all come from the caller's
 * form, and the same props go on to PhoneProofFields.
 */
import { TextField } from '@/kit/TextField'
import type { PhoneForm } from './forms'
import { NEXT_FIELD } from './key-order'
import { PhoneProofFields, type PhoneProofFieldsProps } from './PhoneProofFields'

/**
 * These three are typed anew for the whole form, because the password fields use them too.
 * PhoneProofFields can still take them, since a PhoneForm includes the fields of the proof.
 */
interface Props extends Omit<PhoneProofFieldsProps, 'form' | 'change' | 'errorOf'> {
  /**
   * Worded by the caller, as a first password and a replacement are asked for differently.
   */
  placeholders: { password: string; confirmation: string }
  form: PhoneForm
  change: (patch: Partial<PhoneForm>) => void
  errorOf: (field: keyof PhoneForm) => string
}

/** A new password, and the proof of the phone number that it belongs to. */
export function PhoneFields({ placeholders, ...proof }: Props) {
  const { form, change, errorOf } = proof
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
      {/* Password managers keep the password under this name. */}
      <PhoneProofFields {...proof} autoComplete="username" />
    </>
  )
}
