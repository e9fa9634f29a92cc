import { useEffect, useRef, useState } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { DOUBAN_IMAGE_HEADERS } from '@/constants/settings'
import { useComing } from '@/kit/awaited-pictures'
import { WholePicture, type WholePictureProps } from '@/kit/WholePicture'
import { createStyles } from '@/theme/styles'
import { atPresentHost, getLargeCoverImage, isDoubanImageUrl } from '@/utils/images'

/** At three pixels to a point, a wider cover is soft in its small version. */
export const SMALL_WIDTH = 100
const RETRY_MS = 1000

type Size = WholePictureProps['size']

/** Where the style names it, the picture need not wait to be laid out. */
function givenSize(style: StyleProp<ViewStyle>): Size | undefined {
  const { width, height } = StyleSheet.flatten(style) ?? {}
  return typeof width === 'number' && typeof height === 'number' ? { width, height } : undefined
}

interface CardCoverProps {
  uri: string
  style?: StyleProp<ViewStyle>
  resizeMode?: WholePictureProps['resizeMode']
  onLoad?: WholePictureProps['onLoad']
  /** Called once no attempt is left. */
  onError?: () => void
}

/** The cover of every card: it fills its box, which stays as it is while the picture is missing. */
export function CardCover({ uri, style, resizeMode = 'cover', ...events }: CardCoverProps) {
  const styles = useStyles()
  const given = givenSize(style)
  const [measured, setMeasured] = useState<Size>()
  const size = given ?? measured
  const address = atPresentHost(uri)
  useComing(address !== '' && !size)
  return (
    <View
      onLayout={
        given
          ? undefined
          : ({ nativeEvent: { layout } }) =>
              setMeasured({ width: layout.width, height: layout.height })
      }
      style={[styles.box, style, styles.clip]}
    >
      {address !== '' && size && (
        <CoverPicture
          key={`${address} ${size.width} ${size.height}`}
          size={size}
          small={address}
          large={size.width > SMALL_WIDTH ? getLargeCoverImage(address) : address}
          resizeMode={resizeMode}
          {...events}
        />
      )}
    </View>
  )
}

interface CoverPictureProps extends Pick<CardCoverProps, 'onLoad' | 'onError'> {
  size: Size
  small: string
  large: string
  resizeMode: WholePictureProps['resizeMode']
}

/** Tries the larger version first, and the small one a second time after a moment. */
function CoverPicture({ size, small, large, resizeMode, onLoad, onError }: CoverPictureProps) {
  const [attempts] = useState(() => (large === small ? [small, small] : [large, small, small]))
  const [attempt, setAttempt] = useState(0)
  const [hasLoaded, setHasLoaded] = useState(false)
  const retry = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(retry.current), [])
  const uri = attempts[attempt]
  useComing(!hasLoaded && uri !== undefined)
  if (uri === undefined) return null
  const next = () => {
    setAttempt(attempt + 1)
    if (attempt + 1 === attempts.length) onError?.()
  }
  const isRetry = uri === attempts[attempt + 1]
  return (
    <WholePicture
      key={attempt}
      uri={uri}
      size={size}
      headers={isDoubanImageUrl(uri) ? DOUBAN_IMAGE_HEADERS : undefined}
      resizeMode={resizeMode}
      onLoad={(size) => {
        setHasLoaded(true)
        onLoad?.(size)
      }}
      onError={() => {
        if (isRetry) retry.current = setTimeout(next, RETRY_MS)
        else next()
      }}
    />
  )
}

const useStyles = createStyles(() => ({
  // Seen on white, black and tinted paper alike.
  box: { backgroundColor: 'rgba(128,128,128,0.25)' },
  clip: { overflow: 'hidden' },
}))
