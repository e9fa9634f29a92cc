import { t } from '@/i18n/i18n'
import { logout } from '@/services/account'
import { resetTo } from '@/utils/navigation'
import { Alert } from '@/utils/overlays'

function signOut(): void {
  void logout()
  resetTo('SignIn')
}

export function askToSignOut(): void {
  Alert.show({
    title: t('sign_out_question'),
    message: t('sign_out_kept'),
    buttons: [
      { text: t('cancel') },
      { text: t('setting_logout'), style: 'destructive', onPress: signOut },
    ],
  })
}
