import type { Database } from '@/db/database'
import type { UserLabels } from '@/db/models/user-labels'
import type { UserItem } from '@/types/record'
import { type ChannelInfo, getChannelInfo, parseChannels } from '@/utils/channels'
import { getLabelThumbImage } from '@/utils/images'

/** A built-in channel or one of the user's own, which may have a picture or nothing but its name. */
export interface ShareChannel extends ChannelInfo {
  /** The address of the picture that the user gave it. */
  image?: string
}

function ownChannel({ id, content, options }: UserLabels, type: number): ShareChannel {
  const own = { value: id, label: content }
  const { img, source } = options
  const builtIn = source ? (getChannelInfo(source, type) ?? getChannelInfo(source)) : null
  if (builtIn) return { ...builtIn, ...own }
  return img ? { ...own, image: getLabelThumbImage(img) } : own
}

/** The same entries with their channels; those whose row is gone are left out. */
export async function resolveShareChannels<R extends Pick<UserItem, 'channel' | 'type'>>(
  database: Database,
  records: readonly R[],
): Promise<(R & { shareChannels: ShareChannel[] })[]> {
  const codes = records.map(({ channel }) => parseChannels(channel))
  const ownIds = records.flatMap(({ type }, i) =>
    codes[i].filter((code) => !getChannelInfo(code, type)),
  )
  const rows = await database.get('user_labels').findAll([...new Set(ownIds)])
  return records.map((record, i) => ({
    ...record,
    shareChannels: codes[i].flatMap((code) => {
      const row = rows.get(code)
      return getChannelInfo(code, record.type) ?? (row ? ownChannel(row, record.type) : [])
    }),
  }))
}
