import { BOOK_CHANNELS, type ChannelInfo, MOVIE_CHANNELS } from '@/constants/channels'
import { COMMON } from '@/constants/common'

export type { ChannelInfo }

/** The built-in channels of an item type; only films and books have some. */
export function AllChannelInfo(type: number = COMMON.MOVIE): readonly ChannelInfo[] {
  if (type === COMMON.MOVIE) return MOVIE_CHANNELS
  return type === COMMON.BOOK ? BOOK_CHANNELS : []
}

/** The built-in channel with this code: of the type when one is given, else of any. */
export function getChannelInfo(value: string, type: number | '' = ''): ChannelInfo | null {
  const channels = type ? AllChannelInfo(type) : [...MOVIE_CHANNELS, ...BOOK_CHANNELS]
  return channels.find((channel) => channel.value === value) ?? null
}

const isChannel = (value: string): boolean => value !== '' && value !== 'none'

/** The codes and ids in a record's channel text. */
export const parseChannels = (text: string | null | undefined): string[] =>
  (text ?? '')
    .split(',')
    .map((value) => value.trim())
    .filter(isChannel)

export const serializeChannels = (values: readonly string[] | null | undefined): string =>
  (values ?? []).filter(isChannel).join(',')
