import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { RatingStars } from '../RatingStars'
import { px } from '../units'
import type { UserItemShareLayout } from './layout'

/** The signs around the hyphen keep what stands beside them in one line. */
const JOINED = '$1\u2060-\u2060'

/** Who published the work, and when; a date is not parted at the end of a line. */
export function Meta({ text, style }: { text: string; style: StyleProp<TextStyle> }) {
  return <Text style={style}>{text.replace(/(\d)-(?=\d)/g, JOINED)}</Text>
}

interface RatingAndLabelsProps {
  layout: UserItemShareLayout
  colors: { accent: string; muted: string; faint: string }
  style: StyleProp<ViewStyle>
  labelsStyle: StyleProp<ViewStyle>
}

/** The row below the texts of an archive page; there is none when it would be empty. */
export function RatingAndLabels({ layout, colors, style, labelsStyle }: RatingAndLabelsProps) {
  const styles = useStyles()
  const { labels, slots } = layout
  if (!slots.rating.visible && labels.length === 0) return null
  return (
    <View style={[styles.row, style]}>
      {slots.rating.visible && (
        <RatingStars
          rating={slots.rating.text}
          color={colors.muted}
          starColor={colors.accent}
          size={px(13)}
          valStyle={styles.rating}
        />
      )}
      {labels.length > 0 && (
        <View style={[styles.labels, labelsStyle]}>
          {labels.map((name) => (
            <Text key={name} style={[styles.label, { color: colors.faint }]}>
              {`# ${name}`}
            </Text>
          ))}
        </View>
      )}
    </View>
  )
}

interface ArchiveFooterProps {
  layout: UserItemShareLayout
  nameStyle: StyleProp<TextStyle>
  dateStyle: StyleProp<TextStyle>
}

/** Whose record it is, and since when. */
export function ArchiveFooter({ layout, nameStyle, dateStyle }: ArchiveFooterProps) {
  const t = useText()
  const { nickname, date } = layout.slots
  return (
    <View style={plain.footer}>
      <View style={plain.line}>
        <Text style={[plain.name, nameStyle]} numberOfLines={1}>
          {nickname.text}
        </Text>
        {date.visible && (
          <Text style={[plain.date, dateStyle]}>
            {`${t('share_user_item_collected_at')} ${date.text}`}
          </Text>
        )}
      </View>
    </View>
  )
}

const plain = StyleSheet.create({
  footer: { alignSelf: 'stretch', minHeight: px(42), justifyContent: 'flex-end' },
  line: { flexDirection: 'row', alignItems: 'baseline', gap: px(12) },
  name: { flex: 1 },
  date: { fontSize: px(10), lineHeight: px(15), fontVariant: ['tabular-nums'] },
})

const useStyles = createStyles(({ fonts }) => ({
  row: {
    maxWidth: '100%',
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: px(9),
  },
  rating: { fontSize: px(12), lineHeight: px(16), fontWeight: '500' },
  labels: { maxWidth: '100%', flexDirection: 'row', flexWrap: 'wrap', columnGap: px(7) },
  label: { ...fonts.face, fontSize: px(9), lineHeight: px(14) },
}))
