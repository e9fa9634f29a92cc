/*
 * Draws a work as an index card: a header with a serial made from the date, the texts beside the
 * cover, the history and a footer. Everything comes from the one `layout`, whose slots carry a
 * text and, for most parts, whether it is to be seen; the card itself only arranges them. Hero
 * handles the difference between a work with a cover and one without, IndexHistory leaves itself
 * out when it has no rows, and the footer needs labels or a nickname.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Text } from '@/kit/Text'
import { gradientStyle } from '@/platform/gradient-style'
import { CardCover } from '../CardCover'
import { createCardStyles } from '../card-styles'
import { FitText } from '../FitText'
import { QUOTE_SERIF } from '../faces'
import { RatingStars } from '../RatingStars'
import { px } from '../units'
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
  // Empty for a work without a date; then the stem and the dots are drawn alone. The slice counts
  // on a year of four digits and a dot, and a single replace is enough because one dot is left
  // after it.
  const serial = serialOf(slots.date.text)
  // Without labels the footer loses its caption and moves up: its upper margin goes from 20 to 8
  // and that of the signature from 14 to 0.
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
  // The presentation depends on the cover as well as on the title, and gives the text to show
  // along with the name of a size. That name is looked up in the sheet below, so the steps from
  // `short` to `extraLong` must be called what it returns.
  const { text, size } = getIndexTitlePresentation(title.text, cover.visible)
  // The step stands after `title`, so its size and line height win over any that the font brings.
  const titleStyle = [styles.title, styles[size]]
  // Beside a cover the title has a fixed, narrow column, so FitText limits its lines and gets
  // LEAST_TITLE as the smallest scale; without a cover it wraps freely across the card. The short
  // rule below is drawn even when there is no title. The size of the stars goes through `px` here
  // because it is a prop and not part of the sheet.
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

/**
 * Of the 375 units of the grid the shell takes 16 and the paper 52, which leaves 307. Cover and
 * gap use 186 of them, so about 121 remain for the texts. `hero` is at least as high as the cover,
 * 263; `bareHero` comes later in the style list and raises that to 280 when there is none.
 */
const useStyles = createCardStyles(({ fonts }) => ({
  shell: { paddingHorizontal: 8, paddingVertical: 10, backgroundColor: INDEX_PAPER.canvas },
  paper: {
    paddingVertical: 24,
    paddingHorizontal: 26,
    boxShadow: [{ offsetX: 8, offsetY: 10, blurRadius: 16, color: INDEX_PAPER.shadow }],
    ...gradientStyle(INDEX_PAPER.paper),
  },
  header: {
    minHeight: 40,
    flexDirection: 'row',
    alignItems: 'flex-start',
    justifyContent: 'space-between',
  },
  heading: { flexShrink: 1 },
  name: {
    fontFamily: QUOTE_SERIF,
    fontSize: 16,
    lineHeight: 23,
    fontWeight: '600',
    letterSpacing: 2.4,
    color: INDEX_PAPER.accent,
  },
  nameRule: { width: 29, height: 2, marginTop: 9, backgroundColor: INDEX_PAPER.accent },
  serial: { alignItems: 'flex-end' },
  number: {
    fontFamily: QUOTE_SERIF,
    fontSize: 9,
    lineHeight: 13,
    letterSpacing: 0.8,
    fontVariant: ['tabular-nums'],
    color: INDEX_PAPER.accent,
  },
  stem: { width: 2, height: 26, marginTop: 7, marginRight: 2, backgroundColor: INDEX_PAPER.accent },
  dot: {
    width: 2,
    height: 2,
    marginTop: 3,
    marginRight: 2,
    borderRadius: 1,
    backgroundColor: INDEX_PAPER.accent,
  },
  hero: { minHeight: 263, flexDirection: 'row', alignItems: 'flex-start', gap: 18, marginTop: 4 },
  bareHero: { minHeight: 280 },
  texts: { flex: 1, paddingTop: 10 },
  title: { ...fonts.faceBold, letterSpacing: 0.25, color: INDEX_PAPER.ink },
  narrow: { width: 122 },
  short: { fontSize: 60, lineHeight: 68 },
  medium: { fontSize: 40, lineHeight: 48 },
  long: { fontSize: 30, lineHeight: 38 },
  extraLong: { fontSize: 24, lineHeight: 32 },
  titleRule: { width: 24, height: 2, marginVertical: 12, backgroundColor: INDEX_PAPER.accent },
  creator: { ...fonts.face, fontSize: 13, lineHeight: 21, color: INDEX_PAPER.muted },
  meta: { ...fonts.face, marginTop: 14, fontSize: 12, lineHeight: 20, color: INDEX_PAPER.faint },
  rating: { marginTop: 15 },
  ratingValue: { fontFamily: QUOTE_SERIF, fontSize: 19, fontWeight: '500' },
  cover: { width: 168, height: 263 },
  footer: { marginTop: 20 },
  shortFooter: { marginTop: 8 },
  labels: { columnGap: 12, rowGap: 1 },
  label: {
    ...fonts.face,
    fontSize: 14,
    lineHeight: 24,
    fontWeight: '500',
    letterSpacing: 0.25,
    color: INDEX_PAPER.accent,
  },
  signature: { minHeight: 18, flexDirection: 'row', alignItems: 'center', gap: 12, marginTop: 14 },
  alone: { marginTop: 0 },
  caption: {
    fontFamily: QUOTE_SERIF,
    fontSize: 8,
    lineHeight: 12,
    letterSpacing: 2.15,
    color: INDEX_PAPER.faint,
  },
  nickname: {
    ...fonts.face,
    flex: 1,
    fontSize: 11,
    lineHeight: 16,
    fontWeight: '500',
    letterSpacing: 0.2,
    textAlign: 'right',
    color: INDEX_PAPER.muted,
  },
}))
