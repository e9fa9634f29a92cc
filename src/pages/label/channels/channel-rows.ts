import type { LabelOptions } from '@/types/record'
import { getChannelInfo } from '@/utils/channels'
import { getLabelThumbImage } from '@/utils/images'
import type { ChannelEntry } from '@/views/records/record-channels'

/** A channel of the user's own shows the built-in one that it stands for, else its cover. */
export function pictureOf({ source, img }: LabelOptions): ChannelEntry[] {
  const builtIn = source ? getChannelInfo(source) : null
  if (builtIn) return [builtIn]
  return img ? [{ image: getLabelThumbImage(img) }] : []
}
