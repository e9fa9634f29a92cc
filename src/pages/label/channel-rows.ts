import type { ChannelEntry } from '@/components/record-view/record-channels'
import type { LabelOptions } from '@/types/record'
import { getChannelInfo } from '@/utils/channels'
import { getLabelThumbImage } from '@/utils/images'

/** A channel of the user's own shows the built-in one that it stands for, else its cover. */
export function pictureOf({ source, img }: LabelOptions): ChannelEntry[] {
  const builtIn = source ? getChannelInfo(source) : null
  if (builtIn) return [builtIn]
  return img ? [{ image: getLabelThumbImage(img) }] : []
}
