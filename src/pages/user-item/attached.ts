import { readCollectedRank } from '@/services/platform-posts'
import type { UserItem, UserLabel } from '@/types/record'
import { getChannelInfo, parseChannels, serializeChannels } from '@/utils/channels'
import { isSameWork, numbersOf, type WorkIdentity } from '@/utils/same-work'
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

/** What names the work: the user's own lists, then the community's rankings that they collected. */
export function itemLists(
  item: WorkIdentity,
  lists: UserLabel[],
  collected: UserLabel[],
): UserLabel[] {
  const own = new Set(lists.map(({ id }) => id))
  const holdsWork = (ranking: UserLabel) =>
    readCollectedRank(ranking)
      .list.flatMap(numbersOf)
      .some((work) => isSameWork(work, item))
  return [...lists, ...collected.filter((ranking) => !own.has(ranking.id) && holdsWork(ranking))]
}
