import { useText } from '@/i18n/i18n'
import { navigation } from '@/utils/navigation'
import { Button } from './Button'
import { PageMessage } from './PageMessage'
import { Screen } from './Screen'

/** Stands in the place of a page that is for signed-in users, and leads to the sign-in. */
export function SignInFirst({ title }: { title?: string }) {
  const t = useText()
  return (
    <Screen title={title}>
      <PageMessage
        icon="account-outline"
        title={t('login_only')}
        message={t('login_tip')}
        testID="sign-in-first"
      >
        <Button
          title={t('setting_login')}
          onPress={() => navigation.navigate('SignIn')}
          testID="sign-in-now"
        />
      </PageMessage>
    </Screen>
  )
}
