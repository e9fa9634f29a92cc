/*
 * Draws a picture at a given width and derives its height from the proportions learned when it
 * loads. Until then the usual ratio holds the place. A picture that fails gives way to a small box
 * with its `alt` text, or a fixed message when that is empty.
 */
import { useState } from 'react'
import { View, type ViewStyle } from 'react-native'
import { Image } from '@/kit/Image'
import { Text } from '@/kit/Text'
import { useFailure } from '@/kit/useFailure'
import { createStyles } from '@/theme/styles'
import type { Length, PictureStyle } from './note-css'

export interface HTMLImageProps {
  source: { uri: string }
  style?: PictureStyle
  alt?: string
  /** Goes before the style's; without either the picture takes the whole width. */
  width?: Length
  wrapperStyle?: ViewStyle
}

/** Holds the place of a picture until its size is known. */
export const USUAL_RATIO = 4 / 3

/** A picture of a note, as high as its width asks for. */
export function HTMLImage({ source, style = {}, alt = '', width, wrapperStyle }: HTMLImageProps) {
  const styles = useStyles()
  const { uri } = source
  const [failed, fail] = useFailure(uri)
  // The ratio is kept together with its address. When `uri` changes, the old ratio no longer
  // matches and counts as 0, so the new picture starts from the usual ratio and not from its
  // predecessor's.
  const [known, setKnown] = useState({ uri, ratio: 0 })
  const ratio = known.uri === uri ? known.ratio : 0
  return (
    <View style={wrapperStyle}>
      {failed ? (
        <View style={styles.error}>
          <Text style={styles.errorText}>{alt || 'Image Error'}</Text>
        </View>
      ) : (
        <Image
          source={source}
          resizeMode="contain"
          lazy
          accessibilityLabel={alt}
          style={[
            styles.picture,
            {
              width: width ?? style.width ?? '100%',
              alignSelf: style.alignSelf,
              aspectRatio: ratio || USUAL_RATIO,
              borderRadius: style.borderRadius ?? 4,
            },
          ]}
          onLoad={({ source: loaded }) => {
            // A size of zero would give a useless ratio, so it counts as a failure. A picture of
            // 600 by 1200 gives 0.5 and stands 600 high at a width of 300.
            if (loaded.width > 0 && loaded.height > 0)
              setKnown({ uri, ratio: loaded.width / loaded.height })
            else fail()
          }}
          onError={fail}
        />
      )}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  picture: { maxWidth: '100%' },
  error: {
    alignSelf: 'flex-start',
    minWidth: 50,
    minHeight: 50,
    maxWidth: '100%',
    alignItems: 'center',
    justifyContent: 'center',
    padding: 4,
    borderWidth: 1,
    borderColor: colors.border,
  },
  errorText: { ...fonts.body, textAlign: 'center' },
}))
