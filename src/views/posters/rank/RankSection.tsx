/*
 * Draws a ranking as a column of banners with the user's avatar and signature at the foot. The
 * list passes through useGrowing, and each work it gives back becomes one Banner. The card and
 * footer follow the theme, while the banners keep fixed colours because their text lies on a
 * darkened picture.
 */
import { useAtomValue } from 'jotai'
import { View } from 'react-native'
import { COMMON } from '@/constants/common'
import { Text } from '@/kit/Text'
import { useAvatar } from '@/kit/UserAvatar'
import { userInfoAtom } from '@/state/user-info'
import { scale } from '@/theme/scale'
import { createStyles, useTheme } from '@/theme/styles'
import type { UserItem } from '@/types/record'
import type { RankShare } from '@/types/share'
import { getImageUrl, getItemThumbImage } from '@/utils/images'
import { formatAuthor } from '@/utils/text'
import { CardCover } from '../CardCover'
import { PublishedBy } from '../PublishedBy'
import { Rule } from '../Rule'
import { useGrowing } from '../useGrowing'

/** A ranking as a poster: a banner for each work, in the colours of the app. */
export function RankSection({ item: { title, list } }: { item: RankShare }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const { avatar } = useAtomValue(userInfoAtom)
  // The colour goes behind the picture, so the round avatar has a ground of its own.
  const { picture, color } = useAvatar(avatar)
  // Banners are keyed by their place and not by the work, so a work that occurs twice does not
  // clash. This suits a list whose order stays the same while it is shown.
  const works = useGrowing(list)
  return (
    <View style={styles.card}>
      <View style={styles.body}>
        <Text style={styles.title}>{title}</Text>
        {works.map((work, index) => (
          <Banner key={index} work={work} />
        ))}
      </View>
      <View style={styles.footer}>
        <Rule color={colors.border} edge="top" size={1} />
        {/* Pictures of the usual loader are lost in captured views. */}
        <CardCover uri={picture} style={[styles.avatar, { backgroundColor: color }]} />
        <PublishedBy color={colors.text} style={styles.signature} />
      </View>
    </View>
  )
}

/**
 * One work of the ranking: its picture stretched over the whole strip and darkened by a veil, then
 * the small cover and two lines of text. The veil has to come after the picture and before the
 * cover, or it would darken nothing or the cover as well.
 */
function Banner({ work }: { work: UserItem }) {
  const styles = useStyles()
  // Books are credited to their author, every other type to its publisher.
  const makers = work.type === COMMON.BOOK ? work.author : work.publisher
  return (
    <View style={styles.banner}>
      <CardCover uri={getImageUrl(work)} resizeMode="stretch" style={styles.ground} />
      <View style={[styles.ground, styles.veil]} />
      <CardCover uri={getItemThumbImage(work)} style={styles.cover} />
      <View style={styles.texts}>
        <Text style={styles.text} numberOfLines={1}>
          {work.title}
        </Text>
        <Text style={styles.text} numberOfLines={1}>
          {formatAuthor(makers)}
        </Text>
      </View>
    </View>
  )
}

/**
 * Shared by the banner and the picture behind it, which is positioned absolutely and so needs a
 * height of its own. Of the 60, the borders take 2 and the cover 55, which leaves 1.5 above and
 * below it.
 */
const HEIGHT = scale(60)
const CORNER = scale(4)

/**
 * The picture is 102% wide, and the banner's hidden overflow cuts off the excess as well as the
 * corners.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  card: { backgroundColor: colors.background },
  body: { padding: 10 },
  title: {
    ...fonts.h2,
    paddingVertical: scale(10),
    color: colors.text,
    textAlign: 'center',
  },
  banner: {
    height: HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    marginTop: scale(10),
    paddingHorizontal: scale(2),
    borderWidth: scale(1),
    borderColor: '#ccc',
    borderRadius: CORNER,
    backgroundColor: '#fff',
    overflow: 'hidden',
  },
  ground: { position: 'absolute', top: 0, left: 0, width: '102%', height: HEIGHT },
  veil: { backgroundColor: 'rgba(0,0,0,.7)' },
  cover: { width: scale(38), height: scale(55), borderRadius: CORNER },
  texts: { flex: 1, marginLeft: scale(10) },
  text: { ...fonts.subtitle, color: '#fff' },
  footer: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    padding: scale(10),
    backgroundColor: colors.card,
  },
  avatar: { width: 40, height: 40, borderRadius: 20 },
  signature: { flex: 1 },
}))
