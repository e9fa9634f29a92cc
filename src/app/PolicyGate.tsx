import { type ReactNode, useEffect, useState } from 'react'
import { WECHAT_APP_ID, WECHAT_UNIVERSAL_LINK } from '@/constants/settings'
import { PolicyDialogView } from '@/kit/policy/PolicyDialogView'
import { splashGone } from '@/platform/splash'
import { WeChat } from '@/platform/wechat'
import { registerApp } from '@/services/wechat'
import { store } from '@/state/store'
import { userSettingAtom } from '@/state/user-setting'
import { resetTo } from '@/utils/navigation'
import { PolicyDialog } from '@/utils/overlays'

const hasAgreed = (): boolean => store.get(userSettingAtom).policyAgree === true

/** Only after the user has agreed; a failure leaves the app without WeChat. */
async function startWechat(): Promise<void> {
  if (!WeChat || !WECHAT_APP_ID) return
  await registerApp(WECHAT_APP_ID, WECHAT_UNIVERSAL_LINK).catch((error: unknown) => {
    console.warn('[wechat]:', error)
  })
}

const keepAnswer = (policyAgree: boolean): void => {
  store.set(userSettingAtom, { policyAgree }).catch(() => {
    // The cell has reported it. The answer counts now and is stored with the next write.
  })
}

async function agree(): Promise<void> {
  // Whoever watches the answer looks for WeChat then.
  await startWechat()
  keepAnswer(true)
}

function disagree(): void {
  keepAnswer(false)
  resetTo('SignIn')
}

/** Draws the consent dialog and asks for the consent at each start until it is given. */
export function PolicyGate({ children }: { children: ReactNode }) {
  const [ready, setReady] = useState(() => !hasAgreed())

  useEffect(() => {
    if (hasAgreed()) void startWechat().then(() => setReady(true))
    void splashGone.then(() => {
      if (!hasAgreed()) PolicyDialog.show()
    })
  }, [])

  return (
    <>
      {ready && children}
      <PolicyDialogView handle={PolicyDialog} agree={() => void agree()} disagree={disagree} />
    </>
  )
}
