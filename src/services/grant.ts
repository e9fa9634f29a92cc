import type { UserInfo } from '@/state/user-info'
import type { TokenGrant } from '@/types/server'
import { readJson } from '@/utils/json'

/** Some members of a profile can travel as JSON text; null for an unreadable one. */
export function readMember(source: unknown): object | null {
  const value = typeof source === 'string' ? readJson(source) : source
  return typeof value === 'object' ? value : null
}

/** The user's profile as the sign-in state holds it. */
export function userInfoOf({ properties }: TokenGrant): Partial<UserInfo> {
  const { id, wxInfo, statistic, ...profile } = properties
  return {
    ...profile,
    uid: id,
    wxInfo: readMember(wxInfo) ?? {},
    statistic: readMember(statistic) ?? {},
  }
}
