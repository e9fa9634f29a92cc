import type { AddressInfo } from '@/types/server'
import { persistedAtom } from './persisted'

export interface WxInfo {
  openId?: string
  sex?: number
  nickname?: string
  province?: string
  city?: string
  country?: string
  unionid?: string
  headimgurl?: string
}

export interface UserInfo {
  /** Empty when nobody is signed in. */
  uid: string
  access_token: string
  refresh_token: string
  status: '' | 'USERS_LOGIN_SUCCESS' | 'USERS_LOGOUT'
  error?: unknown
  dataReady?: boolean
  username: string
  nickname: string
  /** A colour ("#..."), a picture's address, or empty. */
  avatar: string
  email: string
  phone: string
  huaweiId: string
  appleId: string
  wxInfo: WxInfo
  statistic: { follower?: number | string; followee?: number | string }
  addrInfo: AddressInfo
}

const SIGNED_OUT: UserInfo = {
  uid: '',
  access_token: '',
  refresh_token: '',
  status: '',
  username: '',
  nickname: '',
  avatar: '',
  email: '',
  phone: '',
  huaweiId: '',
  appleId: '',
  wxInfo: {},
  statistic: {},
  addrInfo: {},
}

/** Who is signed in. Writing the status "USERS_LOGOUT" empties everything that belongs to the user. */
export const userInfoAtom = persistedAtom<UserInfo>('nm_user_info', SIGNED_OUT, {
  secrets: { access_token: 'nm_access_token', refresh_token: 'nm_refresh_token' },
  read: (stored) => ({ ...SIGNED_OUT, ...stored }),
  change: (info, patch) =>
    patch.status === 'USERS_LOGOUT'
      ? { ...info, ...SIGNED_OUT, dataReady: true, ...patch }
      : { ...info, ...patch },
})
