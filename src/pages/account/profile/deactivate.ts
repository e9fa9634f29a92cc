/*
 * Asks whether the account shall be closed and, once confirmed, closes it behind a loading sign.
 * `deactivate` gets the way to the sign-in screen as a callback.
 */
import { t } from '@/i18n/i18n'
import { tellFailure } from '@/i18n/tell-failure'
import { deactivate } from '@/services/account'
import { resetTo } from '@/utils/navigation'
import { Alert } from '@/utils/overlays'
import { showMsg, whileLoading } from '@/utils/toast'

/** The server has much to remove, and may want a new token first. */
const CLOSING = { longest: 60_000 }

/**
 * The button drops this promise, so a failure has to be caught and told in here; otherwise it
 * would be an unhandled rejection.
 */
async function closeAccount(): Promise<void> {
  try {
    const closed = await whileLoading(() => deactivate(() => resetTo('SignIn')), CLOSING)
    if (!closed) showMsg(t('submit_error'))
  } catch (error) {
    tellFailure('deactivate', error, 'submit_error')
  }
}

export function askToDeactivate(): void {
  Alert.show({
    title: t('user_setting_withdraw_msg'),
    buttons: [
      { text: t('cancel') },
      { text: t('confirm'), style: 'destructive', onPress: () => void closeAccount() },
    ],
  })
}
