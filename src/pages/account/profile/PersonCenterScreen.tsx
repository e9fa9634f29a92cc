/*
 * Lists what the signed-in account holds and leads to the screens that change it. The rows are
 * built anew at each render from the user atom, first the fixed ones, then Huawei and Apple where
 * they apply, and one loop turns them into setting rows. The id row on top stands apart because it
 * copies instead of navigating, and deactivation has a group of its own that opens a question
 * first.
 */
import { CommonActions } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import type { ReactNode } from 'react'
import { type TextKey, useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { SettingAction } from '@/kit/SettingAction'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingPage } from '@/kit/SettingPage'
import { SettingRow } from '@/kit/SettingRow'
import { SignInFirst } from '@/kit/SignInFirst'
import { UserAvatar } from '@/kit/UserAvatar'
import { Apple } from '@/platform/apple'
import { copyText } from '@/platform/clipboard'
import { userInfoAtom } from '@/state/user-info'
import { scale } from '@/theme/scale'
import { useTheme } from '@/theme/styles'
import type { RouteName } from '@/types/routes'
import { navigation } from '@/utils/navigation'
import { showMsg } from '@/utils/toast'
import { shortId } from '../short-id'
import { useHuawei } from '../useHuawei'
import { askToDeactivate } from './deactivate'

/**
 * `id` is both the React key and the end of the test id, so it must be unique in the list. Only
 * the route's name is dispatched, so a door must lead to a screen that opens without parameters.
 */
interface Door {
  id: string
  title: TextKey
  value?: string
  picture?: ReactNode
  route: RouteName
  /** What is bound for good leads nowhere. */
  closed?: boolean
}

/** The account's data and bindings, each the door to the screen that changes it. */
export function PersonCenterScreen() {
  const { colors } = useTheme()
  const t = useText()
  const user = useAtomValue(userInfoAtom)
  const { uid, username, avatar, nickname, email, wxInfo, phone, huaweiId, appleId } = user
  const huawei = useHuawei()

  // This return must stay below the hooks: React needs the same hooks in the same order at every
  // render, also when the uid comes or goes while the screen is mounted.
  if (!uid) return <SignInFirst title={t('user_setting')} />

  const copyId = async () => {
    // The toast is bound to the answer of `copyText`, so a copy that did not succeed is not
    // announced as one.
    if (await copyText(username)) showMsg(t('user_setting_copy'))
  }
  // The values use `||`, not `??`, because an empty string also means that nothing is set: a phone
  // of '' shows the text for unbound. Only the e-mail row can be closed. With '' it opens
  // EmailBinding; with an address it shows that address and gets no press handler.
  const doors: Door[] = [
    {
      id: 'avatar',
      title: 'user_setting_avatar',
      picture: <UserAvatar avatar={avatar} size={scale(30)} />,
      route: 'ResetAvatar',
    },
    {
      id: 'nickname',
      title: 'user_setting_nickname',
      value: nickname || t('user_setting_unset'),
      route: 'ResetNickname',
    },
    { id: 'password', title: 'user_setting_password', route: 'ResetPassword' },
    {
      id: 'email',
      title: 'setting_email',
      value: email || t('unbind'),
      route: 'EmailBinding',
      closed: email !== '',
    },
    {
      id: 'wechat',
      title: 'user_setting_wx',
      value: wxInfo.nickname || t('unbind'),
      route: 'ResetWx',
    },
    { id: 'phone', title: 'user_setting_phone', value: phone || t('unbind'), route: 'ResetPhone' },
  ]
  // An empty id stays empty after `shortId`, so it falls through to the text for unbound; a longer
  // one is cut to its first 13 characters.
  if (huawei) {
    doors.push({
      id: 'huawei',
      title: 'user_setting_bind_huawei',
      value: shortId(huaweiId) || t('unbind'),
      route: 'ResetHuawei',
    })
  }
  if (Apple) {
    doors.push({
      id: 'apple',
      title: 'user_setting_bind_apple',
      value: shortId(appleId) || t('unbind'),
      route: 'ResetApple',
    })
  }
  return (
    <SettingPage title={t('user_setting')} testID="account">
      <SettingGroup>
        <SettingRow
          title="ID"
          value={username}
          picture={<Icon name="content-copy" size={16} color={colors.inactiveColor} />}
          chevron={false}
          onPress={copyId}
          testID="account-id"
        />
        {doors.map(({ id, title, value, picture, route, closed }) => (
          <SettingRow
            key={id}
            title={t(title)}
            value={value}
            picture={picture}
            onPress={closed ? undefined : () => navigation.dispatch(CommonActions.navigate(route))}
            testID={`account-${id}`}
          />
        ))}
      </SettingGroup>
      <SettingGroup>
        <SettingAction
          title={t('user_setting_withdraw')}
          onPress={askToDeactivate}
          testID="account-deactivate"
        />
      </SettingGroup>
    </SettingPage>
  )
}
