/*
 * Lays out one entry of a ranking: a stage with the poster over a blurred copy of itself, a title
 * with a mark, and up to three short lines and a description. Whether `recordId` is given decides
 * the icon, its colour, the spoken label and where a press leads, so these four have to change
 * together.
 */
import { StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { RankEntry } from '@/types/platform'
import { getImageUrl, getItemThumbImage } from '@/utils/images'
import { navigation } from '@/utils/navigation'
import { ItemDetail } from '@/utils/overlays'
import { excerpt } from '@/utils/text'
import { BlurredPicture } from '@/views/BlurredPicture'
import { previewOf } from './preview-of'

const MOST_LINES = 8

interface Props {
  work: RankEntry
  /** The user's own record of it. */
  recordId?: string
}

/** A work of a ranking: a poster and what is known of it. Its title leads to the record or a preview. */
export function RankWork({ work, recordId }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // Defaults for what an entry may lack: the label would otherwise read "undefined", and `join`
  // needs an array.
  const { title = '', subtitle, publisher, author = [], desc } = work
  const covers = { image: work.image, customImage: work.customImage }
  // A kept work opens its record by id. For another one the entry is first turned by `previewOf`
  // into a work whose catalogue and number fit each other, as the preview needs both.
  const open = () =>
    recordId
      ? navigation.navigate('UserItem', { item: recordId })
      : ItemDetail.show({ item: previewOf(work) })

  // The order of the stage's children is their order in depth: blurred picture, veil, poster.
  // Without an image the first two are left out and the plain background shows. The background
  // uses the thumbnail, as blurring hides its lack of detail, while the poster asks for the large
  // image. Of subtitle, publisher and authors the empty ones take no line; two authors `A` and `B`
  // become `A/B`.
  return (
    <View style={styles.work} testID="ranked-work">
      <View style={styles.stage}>
        {(covers.image || covers.customImage) && (
          <>
            <BlurredPicture uri={getItemThumbImage(covers)} lazy />
            <View style={[StyleSheet.absoluteFill, styles.veil]} />
          </>
        )}
        <Image
          source={{ uri: getImageUrl({ ...covers, large: true }), id: work.id }}
          resizeMode="contain"
          style={styles.poster}
          lazy
        />
      </View>
      <Press
        style={styles.heading}
        onPress={open}
        accessibilityLabel={`${title}, ${t(recordId ? 'rank_work_kept' : 'rank_work_new')}`}
        testID="ranked-work-open"
      >
        <Text style={styles.title} numberOfLines={1}>
          {title}
        </Text>
        <Icon
          name={recordId ? 'check-circle-outline' : 'plus-circle-outline'}
          size={22}
          color={recordId ? colors.brandText : colors.quietText}
        />
      </Press>
      {[subtitle, publisher, author.join('/')].map(
        (line, index) =>
          line && (
            <Text key={index} style={styles.line} numberOfLines={1}>
              {line}
            </Text>
          ),
      )}
      {desc && (
        <Text style={styles.desc} numberOfLines={MOST_LINES}>
          {excerpt(desc)}
        </Text>
      )}
    </View>
  )
}

/**
 * The stage's fixed height keeps rows from jumping when posters arrive: 380 less the padding of 24
 * above and below leaves 332 for the poster, which is fitted in whole. `overflow: 'hidden'` clips
 * the blurred picture to the round corners. The heading is only as wide as its content, up to the
 * full width, so the icon follows a short title directly and a long title shrinks before it.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  work: { paddingBottom: 28, gap: 4 },
  stage: {
    height: 380,
    padding: 24,
    borderRadius: 16,
    overflow: 'hidden',
    backgroundColor: colors.entryInner,
  },
  veil: { backgroundColor: 'rgba(255,255,255,0.35)' },
  poster: { flex: 1, backgroundColor: 'transparent' },
  heading: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    maxWidth: '100%',
    gap: 8,
    marginTop: 6,
  },
  title: { ...fonts.h4, flexShrink: 1, fontWeight: '600' },
  line: { ...fonts.subtitle, color: colors.quietText },
  desc: { ...fonts.subtitle, marginTop: 6, lineHeight: fonts.subtitle.fontSize * 1.5 },
}))
