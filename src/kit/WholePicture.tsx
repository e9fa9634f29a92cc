import { Image, StyleSheet } from 'react-native'
import { RELAY_URL } from '@/constants/settings'
import { pictureSource } from '@/platform/picture-source'

export interface WholePictureProps {
  uri: string
  /** Of the box, in points. */
  size: { width: number; height: number }
  headers?: Record<string, string>
  resizeMode: 'cover' | 'contain' | 'stretch'
  /** Gets the picture's own size. */
  onLoad: (size: { width: number; height: number }) => void
  onError: () => void
}

/**
 * A picture that fills its box and shows in captured views. Those refuse the bitmaps of the usual
 * loader, and would catch a picture that fades in.
 */
export function WholePicture({ uri, headers, resizeMode, onLoad, onError }: WholePictureProps) {
  return (
    <Image
      source={pictureSource(uri, headers, RELAY_URL)}
      resizeMode={resizeMode}
      // In the size that is drawn: hundreds of whole covers would fill the memory.
      resizeMethod="resize"
      fadeDuration={0}
      onLoad={({ nativeEvent }) => onLoad(nativeEvent.source)}
      onError={onError}
      style={StyleSheet.absoluteFill}
    />
  )
}
