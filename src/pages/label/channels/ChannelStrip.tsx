/*
 * Shows the chosen channels as a strip of pictures in the order given. The parent owns the choice:
 * a press reports the id, and clearing is passed on to PickStrip.
 */
import { useText } from '@/i18n/i18n'
import { PickStrip } from '@/kit/PickStrip'
import { Press } from '@/kit/Press'
import { createStyles, useTheme } from '@/theme/styles'
import type { UserLabel } from '@/types/record'
import { ChannelIcons } from '@/views/records/ChannelIcons'
import { pictureOf } from './channel-rows'

/**
 * The list is read-only here; a channel leaves the strip once the parent passes a list without it.
 */
interface Props {
  channels: readonly UserLabel[]
  onRemove: (id: string) => void
  onClear: () => void
}

/** The channels chosen so far; a press takes one out. */
export function ChannelStrip({ channels, onRemove, onClear }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  return (
    <PickStrip fitting={7} hint="请选择" onClear={onClear} testID="channel-strip">
      {channels.map(({ id, content, options }) => (
        <Press
          key={id}
          style={styles.picture}
          onPress={() => onRemove(id)}
          accessibilityLabel={`${t('delete')} ${content}`}
          testID={`chosen-channel-${id}`}
        >
          <ChannelIcons channels={pictureOf(options)} size={32} ground={colors.entryInner} />
        </Press>
      ))}
    </PickStrip>
  )
}

/**
 * The pressable square of 44 leaves 6 around the picture of 32, so it is easier to hit than the
 * picture alone.
 */
const useStyles = createStyles(() => ({
  picture: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
}))
