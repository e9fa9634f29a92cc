import type { Envelope, UserBrief } from '@/types/server'
import { get } from './client'

/** Users by a part of their name; an empty list on any failure. */
export async function searchUsers(key: string, page: number, size: number): Promise<UserBrief[]> {
  const answer = await get<Envelope<UserBrief[]>>('user/search', { key, page, size }).catch(
    () => null,
  )
  return answer?.code === 200 ? (answer.data ?? []) : []
}
