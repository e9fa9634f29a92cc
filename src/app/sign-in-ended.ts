import { t } from '@/i18n/i18n'

import { askToSignIn } from '@/kit/ask-to-sign-in'

/** The record has just left the screen: whoever sees that must know why, and that it is not lost. */
export const tellSignInEnded = (): void =>
  askToSignIn(t('sign_in_ended_title'), t('sign_in_ended_reason'))
