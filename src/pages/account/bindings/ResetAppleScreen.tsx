/*
 * Rebinds the Apple ID by way of BindingPage, which calls onAppleAuth and tells the user how it
 * went. Apple is asked first, and its answer goes on to saveAppleInfo. The row shows the id held
 * in userInfoAtom, so it follows that atom and not the answer.
 */
import { useAtomValue } from 'jotai'
import { useText } from '@/i18n/i18n'
import { Apple } from '@/platform/apple'
import { askApple } from '@/services/identity'
import { saveAppleInfo } from '@/services/profile'
import { userInfoAtom } from '@/state/user-info'
import { whileLoading } from '@/utils/toast'
import { BindingPage } from './BindingPage'
import { BoundIdRow } from './BoundIdRow'

async function onAppleAuth(): Promise<boolean> {
  // Thrown and not answered with false, so that BindingPage says its `failure` text instead of the
  // one for a binding that was not taken.
  if (!Apple) throw new Error('the device has no sign-in with Apple')
  const { appleId, email, identityToken } = await askApple(Apple)
  // The loading state covers the saving alone; askApple is already done by then.
  return whileLoading(() => saveAppleInfo({ appleId, email, identityToken }))
}

/** The Apple ID that signs in to this account. */
export function ResetAppleScreen() {
  const t = useText()
  const { appleId } = useAtomValue(userInfoAtom)
  return (
    <BindingPage
      title={t('user_setting_bind_apple')}
      bind={onAppleAuth}
      failure="login_apple_auth_failed"
      testID="reset-apple"
    >
      <BoundIdRow title="Apple ID" id={appleId} />
    </BindingPage>
  )
}
