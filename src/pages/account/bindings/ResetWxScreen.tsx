/*
 * Shows the avatar and nickname of the bound WeChat account and binds one anew by way of
 * BindingPage. `bind` waits for askWechat and hands its answer to renewWxAuth. A rejection of
 * either one gets the `failure` text, while an answer of false gets BindingPage's general text for
 * a failed binding.
 */
import { useAtomValue } from 'jotai'
import { useText } from '@/i18n/i18n'
import { SettingRow } from '@/kit/SettingRow'
import { UserAvatar } from '@/kit/UserAvatar'
import { askWechat } from '@/services/identity'
import { renewWxAuth } from '@/services/wechat-account'
import { userInfoAtom } from '@/state/user-info'
import { scale } from '@/theme/scale'
import { BindingPage } from './BindingPage'

/** The WeChat account that signs in to this one. */
export function ResetWxScreen() {
  const t = useText()
  const { wxInfo } = useAtomValue(userInfoAtom)
  return (
    <BindingPage
      title={t('user_setting_wx')}
      bind={async () => renewWxAuth(await askWechat())}
      failure="user_setting_wx_fail"
      testID="reset-wx"
    >
      <SettingRow
        title={t('user_setting_wx_avatar')}
        picture={<UserAvatar avatar={wxInfo.headimgurl} size={scale(30)} />}
      />
      <SettingRow
        title={t('user_setting_wx_nickname')}
        value={wxInfo.nickname}
        testID="wx-nickname"
      />
    </BindingPage>
  )
}
