/*
 * Turns a WeChat authorisation code into a sign-in, or into another WeChat account for the current
 * user. Both ways first go through findWechatUser, which gets a token by way of the app's server
 * and then asks WeChat for the profile. Its failures reject in both; null and false stand only for
 * what happens in the step after it.
 */
import { WECHAT_API_HOST } from '@/constants/settings'
import type { WxInfo } from '@/state/user-info'
import type { Envelope, TokenGrant } from '@/types/server'
import { signIn } from './account'
import { get, getRawJSON, post } from './client'
import { AT_A_FORM } from './exchange'
import { changeProfile } from './profile'

interface WechatToken {
  access_token: string
  openid: string
  errcode?: number
}

interface WechatUser extends Omit<WxInfo, 'openId'> {
  openid: string
  errcode?: number
}

/** Who has allowed the sign-in, and the token that proves it to the server. */
async function findWechatUser(code: string): Promise<{ wxInfo: WxInfo; access_token: string }> {
  const answer = await get<Envelope<string>>('wx/auth', { code }, AT_A_FORM)
  if (answer?.code !== 200 || !answer.data) throw new Error('WeChat gave no token')
  // The data is itself JSON text, and may carry WeChat's errcode although the envelope says 200.
  const { access_token, openid, errcode }: WechatToken = JSON.parse(answer.data)
  if (errcode) throw new Error(`WeChat refused the token: ${errcode}`)
  const query = new URLSearchParams({ access_token, openid })
  const user = await getRawJSON<WechatUser>(`${WECHAT_API_HOST}/sns/userinfo?${query}`, AT_A_FORM)
  if (!user || user.errcode) throw new Error(`WeChat did not name the user: ${user?.errcode}`)
  const { sex, nickname, province, city, country, unionid, headimgurl } = user
  return {
    wxInfo: { openId: user.openid, sex, nickname, province, city, country, unionid, headimgurl },
    access_token,
  }
}

/** Signs in with WeChat's authorisation code; null when the app's server refuses. */
export async function wxAuth(code: string): Promise<TokenGrant | null> {
  const { wxInfo, access_token } = await findWechatUser(code)
  // The username is the end of the openId: "wx-ann" has fewer than eight characters and stays
  // whole. The catch covers signIn alone, but turns every rejection of it into null.
  return signIn('wx/token', {
    username: wxInfo.openId?.slice(-8),
    nickname: wxInfo.nickname,
    avatar: wxInfo.headimgurl,
    wxInfo,
    access_token,
  }).catch(() => null)
}

/** Binds another WeChat account to the signed-in user; false when the app's server refuses. */
export async function renewWxAuth(code: string): Promise<boolean> {
  const { wxInfo, access_token } = await findWechatUser(code)
  const body = { ...wxInfo, access_token }
  // The request has already begun when changeProfile receives it with the new wxInfo.
  return (await changeProfile(post('user/save_wx', body, AT_A_FORM), { wxInfo })) === 200
}
