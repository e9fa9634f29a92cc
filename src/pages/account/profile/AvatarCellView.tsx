/*
 * Draws one choice of the avatar grid: a picture or colour in a thin ring with its name below, the
 * whole of it pressable as a checkbox. The cell is taken apart in the parameter list, and the rest
 * of the props, the press handler and the test id, is spread onto the pressable. `upload` only
 * adds the camera badge here; what a press does is decided by the caller.
 */
import { View } from 'react-native'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { UserAvatar } from '@/kit/UserAvatar'
import { scale } from '@/theme/scale'
import { createStyles, useTheme } from '@/theme/styles'
import type { AvatarCell } from './avatar-choices'

/**
 * Serves as the avatar's size and as the ring's radius. A radius of half the side or more already
 * gives a circle, so it needs no halving.
 */
const DISC = scale(40)

interface Props {
  cell: AvatarCell
  onPress: () => void
  testID: string
}

/** One of the avatars to choose from. */
export function AvatarCellView({ cell: { name, value, upload, selected }, ...press }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  return (
    <Press
      {...press}
      style={styles.cell}
      accessibilityRole="checkbox"
      aria-checked={selected}
      accessibilityLabel={name}
    >
      <View style={styles.ring}>
        <UserAvatar avatar={value} size={DISC} />
        {upload && (
          <View style={styles.camera}>
            <Icon name="camera-outline" size={13} color={colors.onBrand} />
          </View>
        )}
      </View>
      <View style={styles.caption}>
        {selected && <Icon name="check" size={14} color={colors.brandText} />}
        <Text style={[styles.name, selected && styles.selected]}>{name}</Text>
      </View>
    </Press>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  // Four fill a line.
  cell: { width: '25%', alignItems: 'center', gap: 6, paddingVertical: 10 },
  // Some colours are as light as the card.
  ring: { borderWidth: 1, borderColor: colors.border, borderRadius: DISC },
  camera: {
    position: 'absolute',
    right: -6,
    bottom: -4,
    padding: 3,
    borderRadius: 9,
    backgroundColor: colors.brand,
  },
  caption: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  name: { ...fonts.body, color: colors.quietText },
  selected: { color: colors.brandText, fontWeight: '600' },
}))
