import type { UserLabel } from '@/types/record'
import { type ChannelInfo, getChannelInfo, parseChannels } from '@/utils/channels'
import { getLabelThumbImage } from '@/utils/images'
import type { RecordItem } from './record-item'

/** A built-in channel, or the picture that the user gave to one of their own. */
export type ChannelEntry = ChannelInfo | { label?: string; image: string }

/** Channels of the user's own: their rows by id. */
export type UserChannels = ReadonlyMap<string, Pick<UserLabel, 'content' | 'options'>>

function ownChannel(id: string, channels: UserChannels): ChannelEntry | null {
  const { content: label, options: { img, source } = {} } = channels.get(id) ?? {}
  if (img) return { label, image: getLabelThumbImage(img) }
  return source ? getChannelInfo(source) : null
}

export const resolveChannelList = (
  { channel, type }: Pick<RecordItem, 'channel' | 'type'>,
  channels: UserChannels,
): ChannelEntry[] =>
  parseChannels(channel)
    .map((id) => getChannelInfo(id, type) ?? ownChannel(id, channels))
    .filter((entry) => entry !== null)
