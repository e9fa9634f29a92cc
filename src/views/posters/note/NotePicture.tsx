/*
 * Shows a picture of a note in its true proportions, which are known only after it has loaded.
 * Until then it holds a place of the usual ratio.
 */
import { useState } from 'react'
import { View } from 'react-native'
import { type HTMLImageProps, USUAL_RATIO } from '@/views/notes/HTMLImage'
import { CardCover } from '../CardCover'
import { px } from '../units'

/** A picture of a note on a card, which does without those that cannot be had. */
export function NotePicture({ source, style = {}, width, wrapperStyle }: HTMLImageProps) {
  const [ratio, setRatio] = useState(USUAL_RATIO)
  // Zero stands for a picture that failed or has no size: 800 by 400 gives 2, but 0 by 0 gives
  // NaN, which becomes 0.
  if (ratio === 0) return null
  return (
    <View style={wrapperStyle}>
      <CardCover
        uri={source.uri}
        style={{
          width: width ?? style.width ?? '100%',
          maxWidth: '100%',
          alignSelf: style.alignSelf,
          aspectRatio: ratio,
          borderRadius: style.borderRadius ?? px(4),
        }}
        onLoad={(size) => setRatio(size.width / size.height || 0)}
        onError={() => setRatio(0)}
      />
    </View>
  )
}
