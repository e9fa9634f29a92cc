import type { Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { countOf } from './members'
import { askList } from './pages'

/** A list as the profile of its owner shows it. */
export interface UserRanking {
  id: string
  content: string
  img: string
  itemCount: number
}

const readRanking = ({ id, content, img, itemCount }: Fields): UserRanking => ({
  id: textOf(id),
  content: textOf(content),
  img: textOf(img),
  itemCount: countOf(itemCount),
})

/** The lists of any user; null when the server does not answer. */
export const getUserRankings = (uid: string): Promise<UserRanking[] | null> =>
  askList(`users/${encodeURIComponent(uid)}/rankings`, {}, readRanking)
