/*
 * Lays out the picks as small covers in the order of the array. It keeps no state: a cover goes
 * only once the caller passes `picks` without it.
 */
import { useText } from '@/i18n/i18n'
import { Image } from '@/kit/Image'
import { PickStrip } from '@/kit/PickStrip'
import { Press } from '@/kit/Press'
import type { UserItem } from '@/types/record'
import { getItemThumbImage } from '@/utils/images'

interface Props {
  picks: readonly UserItem[]
  onRemove: (item: UserItem) => void
  onClear: () => void
}

/** The covers of what is picked; a tap on one takes it out again. */
export function PickedStrip({ picks, onRemove, onClear }: Props) {
  const t = useText()
  return (
    <PickStrip fitting={9} hint={t('chose_date')} onClear={onClear} testID="picked">
      {picks.map((item) => (
        <Press
          key={item.id}
          onPress={() => onRemove(item)}
          hitSlop={4}
          accessibilityLabel={`${t('delete')} ${item.title}`}
          testID="picked-item"
        >
          <Image source={{ uri: getItemThumbImage(item) }} style={COVER} />
        </Press>
      ))}
    </PickStrip>
  )
}

/**
 * Needs no theme, so one object serves all covers; it is read during rendering, when the module
 * has long been evaluated.
 */
const COVER = { width: 36, height: 52, borderRadius: 2 }
