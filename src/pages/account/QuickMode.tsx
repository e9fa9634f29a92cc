/*
 * Builds the list of sign-in buttons that this device offers and draws them. Huawei, WeChat and
 * Apple appear only where they are available, and all three run through signInBy: consent, the
 * other app's answer, the server's grant, then the callback of the page. E-mail and password
 * merely switch the page to another panel, which does its own signing in.
 */
import { useAtomValue } from 'jotai'
import { useEffect, useState } from 'react'
import { View } from 'react-native'
import { type TextKey, useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import type { IconName } from '@/kit/icons/Icon'
import { Apple } from '@/platform/apple'
import { WeChat } from '@/platform/wechat'
import { appleLogin, huaweiLogin } from '@/services/account'
import { askApple, askHuawei, askWechat } from '@/services/identity'
import { currentSession } from '@/services/session'
import { isWXAppInstalled } from '@/services/wechat'
import { wxAuth } from '@/services/wechat-account'
import { userSettingAtom } from '@/state/user-setting'
import { createStyles } from '@/theme/styles'
import type { TokenGrant } from '@/types/server'
import { attempt } from './attempt'
import type { ModeProps } from './modes'
import { useHuawei } from './useHuawei'

/** WeChat counts as missing until the user has agreed to the policies. */
function useWechat(): boolean {
  // A setting that was never answered counts as no consent, just like a refusal.
  const agreed = useAtomValue(userSettingAtom).policyAgree === true
  // With consent given, the button is there from the first render wherever the WeChat module
  // exists; the effect then corrects this once it is known whether the app is installed.
  const [present, setPresent] = useState(agreed && WeChat !== null)
  useEffect(() => {
    // A failed query counts as not installed. Withdrawn consent removes the button again.
    if (agreed) isWXAppInstalled().then(setPresent, () => setPresent(false))
    else setPresent(false)
  }, [agreed])
  return present
}

/**
 * The name serves as the key, as part of the testID, and to tell Apple's button from the others.
 */
interface Way {
  name: string
  icon: IconName
  title: TextKey
  start: () => void
}

/** The ways to sign in, each a button. */
export function QuickMode({ checkPolicy, onToggleLoginMode, onSuccessLogin }: ModeProps) {
  const styles = useStyles()
  const t = useText()
  const hasWechat = useWechat()
  const huawei = useHuawei()
  const apple = Apple

  /** Another app says who the user is, then the server takes them in. */
  const signInBy = async <Identity,>(
    ask: () => Promise<Identity>,
    enter: (identity: Identity) => Promise<TokenGrant | null>,
    failure: TextKey,
  ) => {
    if (!checkPolicy()) return
    // Taken before the other app opens, since the user may be away for a while. If the session has
    // changed by the time of the answer, the error stops the sign-in before the server is asked.
    const before = currentSession()
    await attempt(async () => {
      const identity = await ask()
      if (!before.lasts()) throw new Error('another sign-in came first')
      await onSuccessLogin(await enter(identity))
    }, failure)
  }

  // The order of the pushes is the order on the screen, and it also decides which button leads.
  const ways: Way[] = []
  if (huawei) {
    ways.push({
      name: 'huawei',
      icon: 'cellphone',
      title: 'login_huawei_login',
      start: () =>
        signInBy(
          () => askHuawei(huawei),
          ({ unionId, nickname, idToken }) => huaweiLogin({ unionId, nickname, idToken }),
          'user_setting_huawei_fail',
        ),
    })
  }
  if (hasWechat) {
    ways.push({
      name: 'wechat',
      icon: 'wechat',
      title: 'login_wechat_login',
      start: () => signInBy(askWechat, wxAuth, 'user_setting_wx_fail'),
    })
  }
  if (apple) {
    ways.push({
      name: 'apple',
      icon: 'apple',
      title: 'login_apple_login',
      start: () => signInBy(() => askApple(apple), appleLogin, 'login_apple_auth_failed'),
    })
  }
  // These two are always present, so a leading button is always found. They need no consent yet,
  // as they only change the panel.
  ways.push(
    {
      name: 'email',
      icon: 'email-outline',
      title: 'login_email_login',
      start: () => onToggleLoginMode('email'),
    },
    {
      name: 'password',
      icon: 'account-outline',
      title: 'login_use_password',
      start: () => onToggleLoginMode('password'),
    },
  )
  // Apple wants its sign on black or white, never on an app's own colour.
  const leading = ways.find(({ name }) => name !== 'apple')

  // If Apple is the only other app here, the list is apple, email, password, and the e-mail button
  // becomes the primary one though it stands second.
  return (
    <View style={styles.buttons}>
      {ways.map((way) => (
        <Button
          key={way.name}
          kind={way === leading ? 'primary' : 'secondary'}
          icon={way.icon}
          title={t(way.title)}
          onPress={way.start}
          testID={`sign-in-${way.name}`}
        />
      ))}
    </View>
  )
}

const useStyles = createStyles(() => ({
  buttons: { gap: 12 },
}))
