import type { ReactNode } from 'react'
import { Image } from 'react-native'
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
  if (img) return <Image source={img} style={box} />
  return image ? <CardCover uri={image} style={box} /> : children
}
