import type { UserItem, UserLabel } from '@/types/record'
import { getChannelInfo, parseChannels, serializeChannels } from '@/utils/channels'
import {
  type ChannelEntry,
  resolveChannelList,
  type UserChannels,
} from '@/views/records/record-channels'

/** Where the work was read or watched: the app's channels first, then the user's own. */
export function itemChannels(
  { channel, type }: Pick<UserItem, 'channel' | 'type'>,
  own: UserChannels,
): ChannelEntry[] {
  const values = parseChannels(channel)
  const isOwn = (value: string) => getChannelInfo(value, type) === null
  const sorted = [...values.filter((value) => !isOwn(value)), ...values.filter(isOwn)]
  return resolveChannelList({ channel: serializeChannels(sorted), type }, own)
}

interface CatalogueRef {
  id?: string | number
  origin?: string
}

/** Whether a community list has the work, under the id that it has at its catalogue. */
const holdsWork = ({ items }: UserLabel, { did, origin }: Pick<UserItem, 'did' | 'origin'>) =>
  items.some(({ originList }) =>
    (Array.isArray(originList) ? originList : []).some(
      (ref: CatalogueRef | null) => String(ref?.id) === did && ref?.origin === origin,
    ),
  )

/** The lists that name the work: the user's own, then the community's that the user keeps. */
export function itemLists(
  item: Pick<UserItem, 'did' | 'origin'>,
  ranks: UserLabel[],
  favoriteRanks: UserLabel[],
): UserLabel[] {
  const own = new Set(ranks.map(({ id }) => id))
  return [...ranks, ...favoriteRanks.filter((list) => !own.has(list.id) && holdsWork(list, item))]
}
