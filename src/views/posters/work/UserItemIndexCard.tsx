import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Text } from '@/kit/Text'
import { gradientStyle } from '@/platform/gradient-style'
import { createStyles } from '@/theme/styles'
import { CardCover } from '../CardCover'
import { FitText } from '../FitText'
import { QUOTE_SERIF } from '../faces'
import { RatingStars } from '../RatingStars'
import { px, pxRaw } from '../units'
import { Labels, Meta } from './card-parts'
import { IndexHistory } from './IndexHistory'
import { INDEX_PAPER } from './index-paper'
import type { UserItemShareLayout } from './layout'
import { getIndexTitlePresentation, LEAST_TITLE, titleLines } from './title'

/** "2024.03.15" as "NO.0315". */
const serialOf = (date: string): string => date && `NO.${date.slice(5).replace('.', '')}`

/** A card of a library's index, with everything that happened with the work. */
export function UserItemIndexCard({ layout }: { layout: UserItemShareLayout }) {
  const styles = useStyles()
  const t = useText()
  const { labels, slots } = layout
  const serial = serialOf(slots.date.text)
  return (
    <View style={styles.shell}>
      <View style={styles.paper}>
        <View style={styles.header}>
          <View style={styles.heading}>
            <Text style={styles.name}>{t('share_user_item_template_index')}</Text>
            <View style={styles.nameRule} />
          </View>
          <View style={styles.serial}>
            {serial !== '' && <Text style={styles.number}>{serial}</Text>}
            <View style={styles.stem} />
            <View style={styles.dot} />
            <View style={styles.dot} />
            <View style={styles.dot} />
          </View>
        </View>
        <Hero slots={slots} />
        <IndexHistory layout={layout} />
        {(labels.length > 0 || slots.nickname.visible) && (
          <View style={[styles.footer, labels.length === 0 && styles.shortFooter]}>
            <Labels names={labels} style={styles.labels} nameStyle={styles.label} />
            <View style={[styles.signature, labels.length === 0 && styles.alone]}>
              {labels.length > 0 && <Text style={styles.caption}>PERSONAL INDEX</Text>}
              <Text style={styles.nickname} numberOfLines={1}>
                {slots.nickname.text}
              </Text>
            </View>
          </View>
        )}
      </View>
    </View>
  )
}

/** The texts of the work beside its cover. */
function Hero({ slots }: Pick<UserItemShareLayout, 'slots'>) {
  const styles = useStyles()
  const { cover, title, creator, meta, rating } = slots
  const { text, size } = getIndexTitlePresentation(title.text, cover.visible)
  const titleStyle = [styles.title, styles[size]]
  return (
    <View style={[styles.hero, !cover.visible && styles.bareHero]}>
      <View style={styles.texts}>
        {title.visible &&
          (cover.visible ? (
            <FitText
              style={[titleStyle, styles.narrow]}
              numberOfLines={titleLines(text)}
              minimumFontScale={LEAST_TITLE}
            >
              {text}
            </FitText>
          ) : (
            <Text style={titleStyle}>{text}</Text>
          ))}
        <View style={styles.titleRule} />
        {creator.visible && <Text style={styles.creator}>{creator.text}</Text>}
        {meta.visible && <Meta text={meta.text} style={styles.meta} />}
        {rating.visible && (
          <RatingStars
            rating={rating.text}
            color={INDEX_PAPER.accent}
            starColor={INDEX_PAPER.accent}
            size={px(18)}
            style={styles.rating}
            valStyle={styles.ratingValue}
          />
        )}
      </View>
      {cover.visible && <CardCover uri={cover.text} style={styles.cover} />}
    </View>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  shell: {
    paddingHorizontal: px(8),
    paddingVertical: px(10),
    backgroundColor: INDEX_PAPER.canvas,
  },
  paper: {
    paddingVertical: px(24),
    paddingHorizontal: px(26),
    boxShadow: `${px(8)}px ${px(10)}px ${px(16)}px ${INDEX_PAPER.shadow}`,
    ...gradientStyle(INDEX_PAPER.paper),
  },
  header: {
    minHeight: px(40),
    flexDirection: 'row',
    alignItems: 'flex-start',
    justifyContent: 'space-between',
  },
  heading: { flexShrink: 1 },
  name: {
    fontFamily: QUOTE_SERIF,
    fontSize: px(16),
    lineHeight: px(23),
    fontWeight: '600',
    letterSpacing: pxRaw(2.4),
    color: INDEX_PAPER.accent,
  },
  nameRule: {
    width: px(29),
    height: px(2),
    marginTop: px(9),
    backgroundColor: INDEX_PAPER.accent,
  },
  serial: { alignItems: 'flex-end' },
  number: {
    fontFamily: QUOTE_SERIF,
    fontSize: px(9),
    lineHeight: px(13),
    letterSpacing: pxRaw(0.8),
    fontVariant: ['tabular-nums'],
    color: INDEX_PAPER.accent,
  },
  stem: {
    width: px(2),
    height: px(26),
    marginTop: px(7),
    marginRight: px(2),
    backgroundColor: INDEX_PAPER.accent,
  },
  dot: {
    width: px(2),
    height: px(2),
    marginTop: px(3),
    marginRight: px(2),
    borderRadius: px(1),
    backgroundColor: INDEX_PAPER.accent,
  },
  hero: {
    minHeight: px(263),
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: px(18),
    marginTop: px(4),
  },
  bareHero: { minHeight: px(280) },
  texts: { flex: 1, paddingTop: px(10) },
  title: { ...fonts.faceBold, letterSpacing: pxRaw(0.25), color: INDEX_PAPER.ink },
  narrow: { width: px(122) },
  short: { fontSize: px(60), lineHeight: px(68) },
  medium: { fontSize: px(40), lineHeight: px(48) },
  long: { fontSize: px(30), lineHeight: px(38) },
  extraLong: { fontSize: px(24), lineHeight: px(32) },
  titleRule: {
    width: px(24),
    height: px(2),
    marginVertical: px(12),
    backgroundColor: INDEX_PAPER.accent,
  },
  creator: { ...fonts.face, fontSize: px(13), lineHeight: px(21), color: INDEX_PAPER.muted },
  meta: {
    ...fonts.face,
    marginTop: px(14),
    fontSize: px(12),
    lineHeight: px(20),
    color: INDEX_PAPER.faint,
  },
  rating: { marginTop: px(15) },
  ratingValue: { fontFamily: QUOTE_SERIF, fontSize: px(19), fontWeight: '500' },
  cover: { width: px(168), height: px(263) },
  footer: { marginTop: px(20) },
  shortFooter: { marginTop: px(8) },
  labels: { columnGap: px(12), rowGap: px(1) },
  label: {
    ...fonts.face,
    fontSize: px(14),
    lineHeight: px(24),
    fontWeight: '500',
    letterSpacing: pxRaw(0.25),
    color: INDEX_PAPER.accent,
  },
  signature: {
    minHeight: px(18),
    flexDirection: 'row',
    alignItems: 'center',
    gap: px(12),
    marginTop: px(14),
  },
  alone: { marginTop: 0 },
  caption: {
    fontFamily: QUOTE_SERIF,
    fontSize: px(8),
    lineHeight: px(12),
    letterSpacing: pxRaw(2.15),
    color: INDEX_PAPER.faint,
  },
  nickname: {
    ...fonts.face,
    flex: 1,
    fontSize: px(11),
    lineHeight: px(16),
    fontWeight: '500',
    letterSpacing: pxRaw(0.2),
    textAlign: 'right',
    color: INDEX_PAPER.muted,
  },
}))
