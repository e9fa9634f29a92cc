import type { UserInfo } from '@/state/user-info'
import type { AddressInfo, Envelope } from '@/types/server'
import { textOf } from '@/utils/text'
import { expectAnswer, get, post } from './client'
import { AT_A_FORM, ONCE_AT_A_FORM } from './exchange'
import { readMember } from './grant'
import { membersOf } from './members'
import { digestPassword } from './password'
import { currentSession, writeUserInfo } from './session'

const FAILED = 500

/** Answers the server's code; what the server has accepted shows in the sign-in state at once. */
export async function changeProfile(
  request: Promise<Envelope | null>,
  accepted: Partial<UserInfo> = {},
): Promise<number> {
  const session = currentSession()
  const answer = await request.catch(() => null)
  if (answer?.code === 200 && session.lasts()) await writeUserInfo(accepted)
  return answer?.code ?? FAILED
}

/** A colour ("#...") or a picture's address. */
export const modifyAvatar = async (avatar: string): Promise<boolean> =>
  (await changeProfile(post('user/avatar', { avatar }, AT_A_FORM), { avatar })) === 200

export async function modifyNickname(nickname: string): Promise<{ error?: string }> {
  const code = await changeProfile(post('user/nickname', { nickname }, AT_A_FORM), { nickname })
  if (code === 200) return {}
  return { error: code === 201 ? '该昵称已经存在' : '系统错误' }
}

export async function resetPassword(
  oldPassword: string,
  newPassword: string,
): Promise<{ code?: 200; error?: string }> {
  const code = await changeProfile(
    post(
      'user/reset-password',
      {
        password: digestPassword(oldPassword),
        resetPassword: digestPassword(newPassword),
      },
      AT_A_FORM,
    ),
  )
  if (code === 200) return { code }
  return { error: code === 201 ? '密码错误' : '系统错误' }
}

export const saveAddress = async (addrInfo: AddressInfo): Promise<boolean> =>
  (await changeProfile(post('user/address', addrInfo, AT_A_FORM), { addrInfo })) === 200

/** 201: the SMS code is wrong; 500: any other failure. */
export async function bindPhone(code: string, phone: string, bizId?: string): Promise<number> {
  const answer = await changeProfile(
    get('user/bind_phone', { code, phone, bizId }, ONCE_AT_A_FORM),
    {
      phone,
    },
  )
  return answer === 200 || answer === 201 ? answer : FAILED
}

/** A refusal rejects with an HttpError, whose body names the reason in `error`. */
export async function bindEmail(email: string, code: string, token: string): Promise<Envelope> {
  const session = currentSession()
  const answer = expectAnswer(
    await post<Envelope>('email/bind', { email, code, token }, ONCE_AT_A_FORM),
  )
  if (session.lasts()) await writeUserInfo({ email })
  return answer
}

/** Adds a way to sign in; false when the server refuses. */
export async function saveAppleInfo(identity: {
  appleId: string
  email: string
  identityToken: string
}): Promise<boolean> {
  const { appleId } = identity
  return (await changeProfile(post('user/save_apple', identity, AT_A_FORM), { appleId })) === 200
}

export async function saveHuaweiInfo(identity: {
  unionId: string
  email: string
  idToken: string
}): Promise<boolean> {
  const huaweiId = identity.unionId
  return (await changeProfile(post('user/save_huawei', identity, AT_A_FORM), { huaweiId })) === 200
}

export interface UserDetail {
  nickname: string
  avatar: string
  /** Null when the server gives none that can be read. */
  statistic: UserInfo['statistic'] | null
  /** Whether the signed-in user follows this one. */
  follow: boolean
}

/** What everybody may see of a user; null on any failure. */
export async function getUserDetail(uid: string): Promise<UserDetail | null> {
  if (!uid) return null
  const answer = await get<Envelope>(`users/${encodeURIComponent(uid)}`).catch(() => null)
  if (answer?.code !== 200 || !answer.data) return null
  const { nickname, avatar, statistic, follow } = membersOf(answer.data)
  return {
    nickname: textOf(nickname),
    avatar: textOf(avatar),
    statistic: readMember(statistic),
    follow: Boolean(follow),
  }
}
