/*
 * Lays out a shared list as a journal page: the title, a line of counts, the entries, a note of
 * how many are left out, and the signature. What is shown is decided in
 * normalizeSharedListShareData, so this code only places the finished texts and draws the rules
 * between them. The list's own words and the counted phrases arrive together, the latter already
 * translated.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Text } from '@/kit/Text'
import type { SharedListShare } from '@/types/share'
import { getItemThumbImage } from '@/utils/images'
import { CardCover } from '../CardCover'
import { createCardStyles } from '../card-styles'
import { FitText } from '../FitText'
import { SONGTI } from '../faces'
import { JOURNAL, JOURNAL_TITLE, JournalPage } from '../JournalPage'
import { Rule } from '../Rule'
import { useSignature } from '../useSignature'
import { normalizeSharedListShareData, type SharedListRecord } from './share-data'

/** A list that several people keep, as a page of a journal. */
export function SharedListSection({ item }: { item: SharedListShare }) {
  const styles = useStyles()
  const t = useText()
  const signature = useSignature()
  // The translator is passed in because the normalizing function is no hook and cannot fetch it
  // itself.
  const { title, subtitle, records, restCount, restText } = normalizeSharedListShareData(item, t)
  // An entry counts as last only when nothing follows it. With 15 entries the twelfth keeps its
  // rule, which then parts it from the line about the other 3; with 12 it has none, as the footer
  // brings its own.
  return (
    <JournalPage
      title={
        <FitText style={styles.title} numberOfLines={2} minimumFontScale={0.7}>
          {title}
        </FitText>
      }
      subtitle={subtitle}
    >
      {records.map((record, index) => (
        <Entry
          // An entry may have no id.
          key={`${record.id}-${index}`}
          record={record}
          isLast={index === records.length - 1 && restCount === 0}
        />
      ))}
      {restCount > 0 && <Text style={styles.rest}>{restText}</Text>}
      <View style={styles.footer}>
        <Rule color={JOURNAL.rule} edge="top" />
        <Text style={styles.signature}>{signature}</Text>
      </View>
    </JournalPage>
  )
}

/**
 * One row of the page, with its rule at the bottom unless it is the last.
 */
function Entry({ record, isLast }: { record: SharedListRecord; isLast: boolean }) {
  const styles = useStyles()
  const { image, title, subtitle } = record
  // An empty subtitle is left out altogether, since its margin and line height would push the
  // title off the centre of the row.
  return (
    <View style={styles.entry}>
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
      {!isLast && <Rule color={JOURNAL.rule} />}
    </View>
  )
}

/**
 * The cover has a fixed size and a ground colour, so rows stay aligned when an entry has no
 * picture.
 */
const useStyles = createCardStyles(({ fonts }) => ({
  title: { ...fonts.faceBold, ...JOURNAL_TITLE },
  entry: { flexDirection: 'row', alignItems: 'center', gap: 16, paddingVertical: 12 },
  cover: { width: 52, height: 72, borderRadius: 5, backgroundColor: JOURNAL.track },
  texts: { flex: 1 },
  entryTitle: {
    ...fonts.faceBold,
    fontSize: 19,
    lineHeight: 26,
    letterSpacing: 0.3,
    color: JOURNAL.ink,
  },
  entrySubtitle: {
    ...fonts.face,
    marginTop: 4,
    fontSize: 12,
    lineHeight: 17,
    fontVariant: ['tabular-nums'],
    color: JOURNAL.muted,
  },
  rest: { marginTop: 12, fontFamily: SONGTI, fontSize: 12, lineHeight: 17, color: JOURNAL.faint },
  footer: { marginTop: 20, paddingTop: 10 },
  signature: { fontFamily: SONGTI, fontSize: 12, lineHeight: 17, color: JOURNAL.ink },
}))
