import type { ReactNode } from 'react'
import { Image, StyleSheet, View } from 'react-native'
import { CardCover } from '../CardCover'
import type { ShareChannel } from './channels'

interface ChannelPictureProps {
  channel: ShareChannel
  /** Of the picture, in points. */
  size: number
  borderRadius: number
  /** Stands in the place of a picture. */
  children: ReactNode
}

export function ChannelPicture({
  channel: { img, image },
  size,
  borderRadius,
  children,
}: ChannelPictureProps) {
  const box = { width: size, height: size, borderRadius }
  if (img) {
    return (
      // A picture's own round corners are lost in captured views.
      <View style={[box, styles.clip]}>
        <Image source={img} style={styles.picture} />
      </View>
    )
  }
  return image ? <CardCover uri={image} style={box} /> : children
}

const styles = StyleSheet.create({
  clip: { overflow: 'hidden' },
  picture: { width: '100%', height: '100%' },
})
