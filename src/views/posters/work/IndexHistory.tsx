import { StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { roundLabel } from '@/i18n/phrases'
import { Text } from '@/kit/Text'
import { DateFormatter } from '@/utils/dates'
import { QUOTE_SERIF } from '../faces'
import { Rule } from '../Rule'
import { px, pxRaw } from '../units'
import { useGrowing } from '../useGrowing'
import { INDEX_PAPER } from './index-paper'
import type { UserItemShareLayout } from './layout'

const dayOf = (time: string): string => DateFormatter(time, 'YYYY.MM.DD')

/** The rounds, then what happened in the current one. */
export function IndexHistory({ layout }: { layout: UserItemShareLayout }) {
  const t = useText()
  const rounds = layout.timeline.map(({ round, stime, etime }) => ({
    isRound: true,
    head: roundLabel(round, t),
    text: `${dayOf(stime)} — ${etime ? dayOf(etime) : t('share_user_item_ongoing')}`,
  }))
  const records = layout.progressRecords.map(({ time, text }) => ({
    isRound: false,
    head: dayOf(time),
    text,
  }))
  const rows = [...rounds, ...records]
  const drawn = useGrowing(rows)
  if (rows.length === 0) return null
  return (
    <View style={styles.block}>
      <Rule color={INDEX_PAPER.accent} edge="top" />
      <View style={styles.heading}>
        <Text style={styles.name}>{t('share_user_item_history')}</Text>
        <Text style={styles.caption}>RECORD HISTORY</Text>
      </View>
      <View style={styles.list}>
        {drawn.map(({ isRound, head, text }, index) => {
          const isLast = index === rows.length - 1
          return (
            <View key={index} style={[styles.row, isLast && styles.last]}>
              <View style={[styles.marker, isRound && styles.full]} />
              {!isLast && <View style={styles.connector} />}
              <Text style={styles.head}>{head}</Text>
              <Text style={styles.text}>{text}</Text>
            </View>
          )
        })}
      </View>
    </View>
  )
}

const line = px(1)
const marker = { top: px(5), left: px(10.5), size: px(9) }

const styles = StyleSheet.create({
  block: { marginTop: px(14), paddingTop: px(18), paddingBottom: px(16) },
  heading: {
    flexDirection: 'row',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    marginBottom: px(16),
  },
  name: {
    fontFamily: QUOTE_SERIF,
    fontSize: px(15),
    lineHeight: px(22),
    fontWeight: '600',
    letterSpacing: pxRaw(1.5),
    color: INDEX_PAPER.accent,
  },
  caption: {
    fontFamily: QUOTE_SERIF,
    fontSize: px(8),
    lineHeight: px(12),
    letterSpacing: pxRaw(1.6),
    color: INDEX_PAPER.faint,
  },
  list: { paddingRight: px(8) },
  row: { minHeight: px(48), paddingLeft: px(30), paddingBottom: px(14) },
  last: { paddingBottom: 0 },
  marker: {
    position: 'absolute',
    top: marker.top,
    left: marker.left,
    width: marker.size,
    height: marker.size,
    borderWidth: px(2),
    borderRadius: px(5),
    borderColor: INDEX_PAPER.accent,
  },
  full: { backgroundColor: INDEX_PAPER.accent },
  connector: {
    position: 'absolute',
    top: marker.top + marker.size + px(4),
    bottom: 0,
    left: marker.left + (marker.size - line) / 2,
    width: line,
    backgroundColor: INDEX_PAPER.accent,
    opacity: 0.46,
  },
  head: {
    fontFamily: QUOTE_SERIF,
    fontSize: px(13),
    lineHeight: px(19),
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: INDEX_PAPER.ink,
  },
  text: {
    marginTop: px(3),
    fontFamily: QUOTE_SERIF,
    fontSize: px(11),
    lineHeight: px(17),
    letterSpacing: pxRaw(0.1),
    fontVariant: ['tabular-nums'],
    color: INDEX_PAPER.muted,
  },
})
