import { useAtomValue } from 'jotai'
import { useEffect, useState } from 'react'
import { View } from 'react-native'
import type { IconName } from '@/components/icons/Icon'
import { Button } from '@/components/Button'
import { type TextKey, useText } from '@/i18n/i18n'
import { Apple } from '@/platform/apple'
import { Huawei } from '@/platform/huawei'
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

/** WeChat counts as missing until the user has agreed to the policies. */
function useWechat(): boolean {
  const agreed = useAtomValue(userSettingAtom).policyAgree === true
  const [present, setPresent] = useState(agreed && WeChat !== null)
  useEffect(() => {
    if (agreed) isWXAppInstalled().then(setPresent, () => setPresent(false))
    else setPresent(false)
  }, [agreed])
  return present
}

function useHuawei(): boolean {
  const [present, setPresent] = useState(false)
  useEffect(() => {
    Huawei?.isAvailable().then(
      (answer) => setPresent(answer === 0),
      () => setPresent(false),
    )
  }, [])
  return present
}

/** The ways to sign in, each a button. */
export function QuickMode({ checkPolicy, onToggleLoginMode, onSuccessLogin }: ModeProps) {
  const styles = useStyles()
  const t = useText()
  const hasWechat = useWechat()
  const hasHuawei = useHuawei()

  /** Another app says who the user is, then the server takes them in. */
  const signInBy = async <Identity,>(
    ask: () => Promise<Identity>,
    enter: (identity: Identity) => Promise<TokenGrant | null>,
    failure: TextKey,
  ) => {
    if (!checkPolicy()) return
    const before = currentSession()
    await attempt(async () => {
      const identity = await ask()
      if (!before.lasts()) throw new Error('another sign-in came first')
      await onSuccessLogin(await enter(identity))
    }, failure)
  }

