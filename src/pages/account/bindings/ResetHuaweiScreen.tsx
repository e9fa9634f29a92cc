/*
 * Rebinds the Huawei ID by way of BindingPage, which calls the handler here and tells the user how
 * it went. Huawei is asked for an identity first, and the answer goes on to saveHuaweiInfo. The
 * row shows the id held in userInfoAtom.
 */
import { useAtomValue } from 'jotai'
import { useText } from '@/i18n/i18n'
import { askHuawei } from '@/services/identity'
import { saveHuaweiInfo } from '@/services/profile'
import { userInfoAtom } from '@/state/user-info'
import { whileLoading } from '@/utils/toast'
import { useHuawei } from '../useHuawei'
import { BindingPage } from './BindingPage'
import { BoundIdRow } from './BoundIdRow'

/** The Huawei ID that signs in to this account. */
export function ResetHuaweiScreen() {
  const t = useText()
  const { huaweiId } = useAtomValue(userInfoAtom)
  const huawei = useHuawei()

  const onHuaweiSingInClick = async () => {
    // A missing service ends in BindingPage's catch, and so in the `failure` text, before anything
    // is asked.
    if (!huawei) throw new Error('the device has no Huawei services')
    // Here the loading state covers the question to Huawei and has ended when the saving starts.
    const { unionId, email, idToken } = await whileLoading(() => askHuawei(huawei))
    return saveHuaweiInfo({ unionId, email, idToken })
  }
  return (
    <BindingPage
      title={t('user_setting_bind_huawei')}
      bind={onHuaweiSingInClick}
      failure="user_setting_huawei_fail"
      testID="reset-huawei"
    >
      <BoundIdRow title={t('user_setting_bind_huawei')} id={huaweiId} />
    </BindingPage>
  )
}
