import { t } from '@/i18n/i18n'
import { navigation } from '@/utils/navigation'
import { ActionSheet, Alert } from '@/utils/overlays'

/** Says why somebody must be signed in, and leads there. */
export function askToSignIn(title = t('login_only'), message = t('login_tip')): void {
  Alert.show({
    title,
    message,
    buttons: [
      { text: t('cancel') },
      {
        text: t('setting_login'),
        style: 'primary',
        onPress: () => {
          // What it offers is for whoever was signed in.
          ActionSheet.hide()
          navigation.navigate('SignIn')
        },
      },
    ],
  })
}
