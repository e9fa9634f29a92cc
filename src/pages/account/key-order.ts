import { focusNextField } from '@/platform/next-field'

/** The keyboard's return key goes through a form field by field, and sends it from the last one. */
export const NEXT_FIELD = {
  returnKeyType: 'next',
  submitBehavior: 'submit',
  onSubmitEditing: focusNextField,
} as const

export const LAST_FIELD = { returnKeyType: 'done' } as const
