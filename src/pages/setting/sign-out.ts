import { t } from '@/i18n/i18n'
import { logout } from '@/services/account'
import { resetTo } from '@/utils/navigation'
import { Alert } from '@/utils/overlays'

async function signOut(): Promise<void> {
  // Whoever closes the app at the sign-in page must not find themselves half signed in.
  await logout()
  resetTo('SignIn')
}

export function askToSignOut(): void {
  Alert.show({
    title: t('sign_out_question'),
    message: t('sign_out_kept'),
    buttons: [
      { text: t('cancel') },
      { text: t('setting_logout'), style: 'destructive', onPress: () => void signOut() },
    ],
  })
}
