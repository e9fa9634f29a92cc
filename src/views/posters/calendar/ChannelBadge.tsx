import type { ReactNode } from 'react'
import { Image, type TextStyle, View, type ViewStyle } from 'react-native'
import { Text } from '@/kit/Text'
import { CardCover } from '../CardCover'
import { createCardStyles } from '../card-styles'
import type { ShareChannel } from './channels'

interface ChannelBadgeProps {
  channel: ShareChannel
  /** Of the picture, in points. */
  size: number
  borderRadius: number
  look: { channel: ViewStyle; channelName: TextStyle }
  /** Stands in the place of a picture. */
  children: ReactNode
}

/** A channel with its picture and its name. */
export function ChannelBadge({
  channel: { img, image, label },
  size,
  borderRadius,
  look,
  children,
}: ChannelBadgeProps) {
  const styles = useStyles()
  const box = { width: size, height: size, borderRadius }
  return (
    <View style={[styles.badge, look.channel]}>
      {img ? (
        // A picture's own round corners are lost in captured views.
        <View style={[box, styles.clip]}>
          <Image source={img} style={styles.picture} />
        </View>
      ) : image ? (
        <CardCover uri={image} style={box} />
      ) : (
        children
      )}
      <Text numberOfLines={1} style={[styles.name, look.channelName]}>
        {label}
      </Text>
    </View>
  )
}

const useStyles = createCardStyles(() => ({
  badge: { flexDirection: 'row', alignItems: 'center' },
  clip: { overflow: 'hidden' },
  picture: { width: '100%', height: '100%' },
  name: { flexShrink: 1, fontSize: 11 },
}))
