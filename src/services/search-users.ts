import type { UserBrief } from '@/types/server'
import type { Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { askList } from './pages'

const readUser = ({ objectId, nickname, avatar }: Fields): UserBrief => ({
  objectId: textOf(objectId),
  nickname: textOf(nickname),
  avatar: textOf(avatar),
})

/** Users by a part of their name; null on any failure. */
export const searchUsers = (key: string, page: number, size: number): Promise<UserBrief[] | null> =>
  askList('user/search', { key, page, size }, readUser)
