import type { UserInfo } from '@/state/user-info'
import type { TokenGrant } from '@/types/server'

/** Some members of a profile can travel as JSON text; null for an unreadable one. */
export function readMember(source: unknown): object | null {
  try {
    const value: unknown = typeof source === 'string' ? JSON.parse(source) : source
    return typeof value === 'object' ? value : null
  } catch {
    return null
  }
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
