import { useAtomValue } from 'jotai'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Text } from '@/kit/Text'
import { PLATFORM_FAMILY } from '@/platform/font-family'
import { userInfoAtom } from '@/state/user-info'
import { createStyles } from '@/theme/styles'
import type { SharedListShare } from '@/types/share'
import { getItemThumbImage } from '@/utils/images'
import { CardCover } from '../CardCover'
import { FitText } from '../FitText'
import { SONGTI, SONGTI_BOLD } from '../faces'
import { Paper } from '../Paper'
import { Rule } from '../Rule'
import { px, pxRaw } from '../units'
import { normalizeSharedListShareData, type SharedListRecord } from './share-data'

const PAPER = {
  paper: '#F3EFE7',
  ink: '#272A28',
  muted: '#676C68',
  faint: '#989B96',
  rule: '#B9B8B2',
  track: '#DDDCD7',
}

/** A list that several people keep, as a sheet of paper. */
export function SharedListSection({ item }: { item: SharedListShare }) {
  return (
    <Paper>
      <Sheet item={item} />
    </Paper>
  )
}

function Sheet({ item }: { item: SharedListShare }) {
  const styles = useStyles()
  const t = useText()
  const { nickname } = useAtomValue(userInfoAtom)
  const { title, subtitle, records, restCount, restText } = normalizeSharedListShareData(item, t)
  return (
    <View style={styles.sheet}>
      <View style={styles.header}>
        <View style={styles.main}>
          <FitText style={styles.title} numberOfLines={2} minimumFontScale={0.7}>
            {title}
          </FitText>
          <Text style={styles.subtitle} numberOfLines={1}>
            {subtitle}
          </Text>
        </View>
        <View style={styles.brand}>
          <Text style={styles.brandName}>Nomra</Text>
          <Text style={styles.brandLatin}>NOMRA</Text>
        </View>
      </View>
      <View style={styles.entries}>
        {records.map((record, index) => (
          <Entry
            // An entry may have no id.
            key={`${record.id}-${index}`}
            record={record}
            isLast={index === records.length - 1 && restCount === 0}
          />
        ))}
      </View>
      {restCount > 0 && <Text style={styles.rest}>{restText}</Text>}
      <View style={styles.footer}>
        <Rule color={PAPER.rule} edge="top" />
        <Text style={styles.signature}>{`Nomra · ${nickname}`}</Text>
      </View>
    </View>
  )
}

function Entry({ record, isLast }: { record: SharedListRecord; isLast: boolean }) {
  const styles = useStyles()
  const { image, title, subtitle } = record
  return (
    <View style={styles.entry}>
      <View style={styles.entryBody}>
        <CardCover uri={getItemThumbImage({ image })} style={styles.cover} />
        <View style={styles.texts}>
          <Text style={styles.entryTitle} numberOfLines={2}>
            {title}
          </Text>
          {subtitle !== '' && (
            <Text style={styles.entrySubtitle} numberOfLines={1}>
              {subtitle}
            </Text>
          )}
        </View>
      </View>
      {!isLast && <Rule color={PAPER.rule} />}
    </View>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  sheet: {
    paddingTop: px(38),
    paddingHorizontal: px(29),
    paddingBottom: px(16),
    backgroundColor: PAPER.paper,
    overflow: 'hidden',
  },
  header: { flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-between' },
  main: { flex: 1 },
  title: {
    ...fonts.faceBold,
    fontSize: px(39),
    lineHeight: px(50),
    letterSpacing: pxRaw(1.6),
    color: PAPER.ink,
  },
  subtitle: {
    marginTop: px(4),
    fontFamily: SONGTI,
    fontSize: px(13),
    lineHeight: px(20),
    fontVariant: ['tabular-nums'],
    color: PAPER.muted,
  },
  brand: { alignItems: 'center', marginLeft: px(12), paddingTop: px(7) },
  brandName: {
    fontFamily: SONGTI_BOLD,
    fontSize: px(16),
    lineHeight: px(21),
    color: PAPER.ink,
  },
  brandLatin: {
    fontFamily: PLATFORM_FAMILY,
    fontSize: px(7),
    lineHeight: px(10),
    letterSpacing: pxRaw(1.4),
    color: PAPER.muted,
  },
  entries: { marginTop: px(16) },
  entry: { paddingVertical: px(12) },
  entryBody: { minHeight: px(72), flexDirection: 'row', alignItems: 'center' },
  cover: {
    width: px(52),
    height: px(72),
    flexShrink: 0,
    borderRadius: px(5),
    backgroundColor: PAPER.track,
  },
  texts: { flex: 1, justifyContent: 'center', marginLeft: px(16) },
  entryTitle: {
    ...fonts.faceBold,
    fontSize: px(19),
    lineHeight: px(26),
    letterSpacing: pxRaw(0.3),
    color: PAPER.ink,
  },
  entrySubtitle: {
    ...fonts.face,
    marginTop: px(4),
    fontSize: px(12),
    lineHeight: px(17),
    fontVariant: ['tabular-nums'],
    color: PAPER.muted,
  },
  rest: {
    marginTop: px(12),
    fontFamily: SONGTI,
    fontSize: px(12),
    lineHeight: px(17),
    color: PAPER.faint,
  },
  footer: { marginTop: px(20), paddingTop: px(10) },
  signature: { fontFamily: SONGTI, fontSize: px(12), lineHeight: px(17), color: PAPER.ink },
}))
