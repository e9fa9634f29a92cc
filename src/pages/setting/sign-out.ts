import { t } from '@/i18n/i18n'
import { ownWords, type Words } from '@/i18n/own-words'
import { logout } from '@/services/account'
import { resetTo } from '@/utils/navigation'
import { Alert } from '@/utils/overlays'

const QUESTION: Words = {
  en: 'Log out of this account?',
  zh_cn: '退出当前账号？',
  zh_tw: '登出目前的帳號？',
}
const KEPT: Words = {
  en: 'Your record stays on this device and is back when you log in again.',
  zh_cn: '记录仍保留在本机，重新登录后即可看到',
  zh_tw: '記錄仍保留在本機，重新登入後即可看到',
}

function signOut(): void {
  void logout()
  resetTo('SignIn')
}

export function askToSignOut(): void {
  Alert.show({
    title: ownWords(QUESTION),
    message: ownWords(KEPT),
    buttons: [
      { text: t('cancel') },
      { text: t('setting_logout'), style: 'destructive', onPress: signOut },
    ],
  })
}
