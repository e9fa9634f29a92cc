import type { ReactNode } from 'react'
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { COMMON } from '@/constants/common'
import { Gradient } from '@/kit/Gradient'
import { Image } from '@/kit/Image'
import { Icon, type IconName } from '@/kit/icons/Icon'
import { Press, type PressProps } from '@/kit/Press'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { UserItem } from '@/types/record'
import { getImageUrl } from '@/utils/images'
import { BlurredPicture } from '@/views/BlurredPicture'
import { detailFont } from './fonts'

interface Props {
  item: UserItem
  genres?: string
  subtitle?: string
  /** What can be done with the description. */
  children: ReactNode
}

/** White texts stay legible before a white cover. */
const SHADE = ['rgba(0,0,0,0.68)', 'rgba(0,0,0,0.64)', 'rgba(0,0,0,0.72)']
const SHADE_PLACES = [0, 0.52, 1]

/** The work's cover and names before its own blurred cover. */
export function DetailHero({ item, genres, subtitle, children }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const { top } = useSafeAreaInsets()
  const cover = getImageUrl(item)
  return (
    <View style={[styles.hero, { minHeight: top + HEIGHT, paddingTop: top + BAR }]}>
      <View style={styles.ground} pointerEvents="none" aria-hidden>
        {cover !== '' && <BlurredPicture uri={cover} contentPosition="top" />}
        <Gradient colors={SHADE} locations={SHADE_PLACES} towards="bottom" style={styles.fill} />
        <Gradient
          colors={[colors.pageBackground, colors.pageBackground]}
          fadeIn
          towards="bottom"
          style={styles.fade}
        />
      </View>
      <Image
        source={{ uri: cover }}
        style={[styles.poster, item.type === COMMON.SOUND && styles.square]}
      />
      <View style={styles.names}>
        {!!genres && (
          <Text style={styles.genres} numberOfLines={1} testID="detail-genres">
            {genres}
          </Text>
        )}
        <Text style={styles.title} numberOfLines={2} accessibilityRole="header">
          {item.title}
        </Text>
        {!!subtitle && (
          <Text style={styles.subtitle} numberOfLines={2} testID="detail-subtitle">
            {subtitle}
          </Text>
        )}
      </View>
      <View style={styles.pills}>{children}</View>
    </View>
  )
}

interface PillProps extends Omit<PressProps, 'children' | 'style'> {
  icon?: IconName
  title: string
  /** Shows a spinner in the place of the title and takes no press. */
  busy?: boolean
}

export function HeroPill({ icon, title, busy = false, ...props }: PillProps) {
  const styles = useStyles()
  return (
    <Press
      {...props}
      aria-busy={busy}
      accessibilityLabel={title}
      hitSlop={HIT_SLOP}
      style={styles.pill}
    >
      {icon && <Icon name={icon} size={14} color="#fff" />}
      <Text style={[styles.pillText, busy && styles.hidden]} numberOfLines={1}>
        {title}
      </Text>
      {busy && <Spinner size="small" color="#fff" style={styles.spinner} />}
    </Press>
  )
}

const HEIGHT = 192
/** What the bar over the page takes. */
const BAR = 64
const HIT_SLOP = { top: 7, bottom: 7, left: 8, right: 8 }

const useStyles = createStyles(({ colors, fonts, dark }) => ({
  hero: { flexDirection: 'row', gap: 12, paddingHorizontal: 16, paddingBottom: dark ? 40 : 32 },
  ground: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    bottom: 0,
    overflow: 'hidden',
    backgroundColor: colors.brand,
  },
  fill: { position: 'absolute', top: 0, left: 0, right: 0, bottom: 0 },
  fade: { position: 'absolute', left: 0, right: 0, bottom: 0, height: dark ? 53 : 23 },
  poster: {
    width: 84,
    height: 121,
    borderRadius: 8,
    boxShadow: '0 4px 14px rgba(0,0,0,0.35)',
  },
  // Albums and podcasts have square covers.
  square: { height: 84, marginVertical: 18 },
  names: { flex: 1, gap: 4, justifyContent: 'center' },
  genres: { ...detailFont(fonts.body), color: 'rgba(255,255,255,0.82)' },
  title: { ...detailFont(fonts.h1), fontWeight: '700', color: '#fff' },
  subtitle: {
    ...detailFont(fonts.body),
    lineHeight: Math.round(Number(detailFont(fonts.body).fontSize) * 1.36),
    color: 'rgba(255,255,255,0.82)',
  },
  pills: { gap: 14, justifyContent: 'center' },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    height: 30,
    paddingHorizontal: 10,
    borderRadius: 15,
    backgroundColor: 'rgba(255,255,255,0.14)',
  },
  pillText: { ...detailFont(fonts.body), fontWeight: '600', color: '#fff' },
  hidden: { opacity: 0 },
  spinner: { position: 'absolute' },
}))
