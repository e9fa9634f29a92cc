import { type ImageContentFit, Image as Loader, type ImageProps as LoaderProps } from 'expo-image'
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { type ImageStyle, type StyleProp, View } from 'react-native'
import { DOUBAN_IMAGE_HEADERS, RELAY_URL } from '@/constants/settings'
import { onceInView } from '@/platform/in-view'
import { pictureSource } from '@/platform/picture-source'
import { fetchRelayed, isFetched } from '@/platform/relayed-picture'
import { createStyles } from '@/theme/styles'
import { atPresentHost, isDoubanImageUrl } from '@/utils/images'
import noCover from '../../assets/img/app/no-cover.png'
import { useFailure } from './useFailure'

/** Stands in the place of a missing picture: a sign on clear ground, to be fitted into its box. */
const defaultSource = noCover

const ATTEMPTS = 2
const RETRY_MS = 1000
const FADE_MS = 180

const FITS = {
  cover: 'cover',
  contain: 'contain',
  stretch: 'fill',
  center: 'scale-down',
} as const satisfies Record<string, ImageContentFit>

interface ImageProps
  extends Omit<LoaderProps, 'source' | 'style' | 'resizeMode' | 'loading' | 'onError'> {
  /** `id` says whose picture it is. */
  source?: { uri?: string | null; id?: string }
  style?: StyleProp<ImageStyle>
  resizeMode?: keyof typeof FITS
  /** Loads only when it comes into view. */
  lazy?: boolean
  /** Called once no attempt is left. */
  onError?: () => void
}

/**
 * The app's picture. It keeps its box while it loads, and tries once more when that fails, and again when
 * the network or the user is back.
 */
export function Image({
  source,
  style,
  resizeMode = 'cover',
  recyclingKey,
  lazy = false,
  // Without words for it, a picture is decoration.
  accessibilityLabel = '',
  onError,
  ...props
}: ImageProps) {
  const styles = useStyles()
  const uri = atPresentHost(source?.uri ?? '')
  const [failed, giveUp] = useFailure(uri)
  const [tries, setTries] = useState({ uri, attempt: 1 })
  const [near, setNear] = useState(!lazy)
  const retry = useRef<ReturnType<typeof setTimeout>>(undefined)
  const attempt = tries.uri === uri ? tries.attempt : 1
  const headers = isDoubanImageUrl(uri) ? DOUBAN_IMAGE_HEADERS : undefined
  const picture = pictureSource(uri, headers, RELAY_URL)
  const relayed = near && !failed && picture.byRelay ? picture.uri : ''
  const [fetched, setFetched] = useState('')

  // biome-ignore lint/correctness/useExhaustiveDependencies: another picture ends the wait for the last one.
  useEffect(() => () => clearTimeout(retry.current), [uri])

  const tryNext = () => setTries({ uri, attempt: attempt + 1 })
  const fail = () => {
    if (attempt % ATTEMPTS > 0) {
      retry.current = setTimeout(tryNext, RETRY_MS)
    } else {
      tryNext()
      giveUp()
      onError?.()
    }
  }

  const take = useEffectEvent((isThere: boolean) => (isThere ? setFetched(relayed) : fail()))
  // biome-ignore lint/correctness/useExhaustiveDependencies: every attempt fetches it anew.
  useLayoutEffect(() => {
    if (relayed) return fetchRelayed(relayed, (isThere) => take(isThere))
  }, [relayed, attempt])

  if (!near) {
    const watch = (view: View | null) => (view ? onceInView(view, () => setNear(true)) : undefined)
    return <View ref={watch} style={[styles.cover, style]} />
  }
  const isWaiting = relayed !== '' && relayed !== fetched && !isFetched(relayed)
  // What has failed before keeps its sign until it is there.
  const isRenewed = attempt > ATTEMPTS
  if (uri === '' || failed || (isWaiting && isRenewed)) {
    return (
      <Loader
        {...props}
        accessibilityLabel={accessibilityLabel}
        onLoad={undefined}
        source={defaultSource}
        style={[styles.cover, style]}
        contentFit="contain"
        contentPosition="center"
      />
    )
  }
  if (isWaiting) return <View style={[styles.cover, style]} />
  return (
    <Loader
      // A picture that failed is drawn anew.
      key={attempt}
      transition={FADE_MS}
      placeholder={isRenewed ? defaultSource : undefined}
      placeholderContentFit="contain"
      {...props}
      accessibilityLabel={accessibilityLabel}
      source={picture}
      style={[resizeMode === 'cover' && styles.cover, style]}
      contentFit={FITS[resizeMode]}
      recyclingKey={`${recyclingKey ?? uri}_${attempt}`}
      loading={lazy ? 'lazy' : 'eager'}
      onError={fail}
    />
  )
}

const useStyles = createStyles(({ colors }) => ({
  cover: { backgroundColor: colors.entryLine },
}))
