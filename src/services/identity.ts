import type { AppleSignIn } from '@/platform/apple'
import type { HuaweiSignIn } from '@/platform/huawei'
import { sendAuthRequest } from './wechat'

const NAMELESS = 'Nomra用户'

/** Who the user is to Apple, with the proof for the server; rejects when they do not say so. */
export async function askApple(apple: AppleSignIn) {
  const { user, identityToken, email, fullName } = await apple.signIn()
  if (!identityToken) throw new Error('Apple gave no identity token')
  if (!(await apple.isAuthorized(user))) throw new Error('Apple has withdrawn the sign-in')
  const name = `${fullName?.givenName ?? ''} ${fullName?.familyName ?? ''}`.trim()
  return { appleId: user, identityToken, email: email ?? '', nickname: name || NAMELESS }
}

/** The same for Huawei. */
export async function askHuawei(huawei: HuaweiSignIn) {
  const { unionId, idToken, displayName, email = '' } = (await huawei.signIn()) ?? {}
  if (!unionId || !idToken) throw new Error('Huawei did not name the user')
  return { unionId, idToken, email, nickname: displayName || NAMELESS }
}

/** Lets WeChat ask the user; its code is what the server finds out with who they are. */
export async function askWechat(): Promise<string> {
  const { code } = await sendAuthRequest('snsapi_userinfo', 'wx_nm_login')
  if (!code) throw new Error('WeChat gave no code')
  return code
}
