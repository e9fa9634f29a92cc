/*
 * Draws a row of equally large discs, one for each channel that has something to show: an image by
 * its address, else a picture, else a sign on a coloured ground. The row takes no touches, so a
 * press on it reaches what lies beneath.
 */
import { Image as Picture } from 'expo-image'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { scale } from '@/theme/scale'
import { createStyles, useTheme } from '@/theme/styles'
import type { ChannelEntry } from './record-channels'

interface Props {
  channels: readonly ChannelEntry[]
  /** Of one icon, in points. */
  size?: number
  /** Of the signs; the theme's by default. */
  color?: string
  /**
   * Behind the signs only; the theme's card colour by default.
   */
  ground?: string
  /** Of the row that holds them. */
  style?: StyleProp<ViewStyle>
}

const SIZE = scale(18)

/** Where a work was read or watched, as small discs. */
export function ChannelIcons({ channels, size = SIZE, color, ground, style }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  // Half the size as radius makes a circle: 14 across has a radius of 7.
  const disc = { width: size, height: size, borderRadius: size / 2 }
  return (
    <View style={[styles.row, style]} pointerEvents="none">
      {channels.map((channel, index) => {
        // The presence of the key decides, not its value, and tells the two shapes of an entry
        // apart for the compiler.
        if ('image' in channel) {
          return <Image key={index} source={{ uri: channel.image }} style={disc} />
        }
        if (channel.img)
          return <Picture key={index} source={channel.img} style={disc} accessibilityLabel="" />
        if (!channel.icon) return null
        // The sign takes 0.72 of the disc, about 10 points of 14, which leaves a rim of ground
        // around it.
        return (
          <View key={index} style={[disc, styles.sign, { backgroundColor: ground ?? colors.card }]}>
            <Icon name={channel.icon} size={size * 0.72} color={color} />
          </View>
        )
      })}
    </View>
  )
}

const useStyles = createStyles(() => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  sign: { alignItems: 'center', justifyContent: 'center' },
}))
