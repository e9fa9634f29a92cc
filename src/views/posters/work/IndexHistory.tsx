/*
 * Draws the history of a work as one vertical line of events. Rounds and progress records are
 * brought to the same shape and joined in one list, so a single loop can draw both; useGrowing
 * hands out its first rows at once and the whole list later. Without any row nothing is drawn, not
 * even the heading.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { roundLabel } from '@/i18n/phrases'
import { Text } from '@/kit/Text'
import { DateFormatter } from '@/utils/dates'
import { createCardStyles } from '../card-styles'
import { QUOTE_SERIF } from '../faces'
import { Rule } from '../Rule'
import { px } from '../units'
import { useGrowing } from '../useGrowing'
import { INDEX_PAPER } from './index-paper'
import type { UserItemShareLayout } from './layout'

const dayOf = (time: string): string => DateFormatter(time, 'YYYY.MM.DD')

/** The rounds, then what happened in the current one. */
export function IndexHistory({ layout }: { layout: UserItemShareLayout }) {
  const styles = useStyles()
  const t = useText()
  // A round without an `etime` ends in the word for ongoing; otherwise it reads like 2024.03.01 —
  // 2024.03.15. `isRound` fills the marker, while a record gets a bare ring.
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
  // Stands after the hooks, which must run in each render whether there are rows or not.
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
          // Measured against all rows, not the drawn ones: of 25 rows the twentieth keeps its
          // connector while the list is still partial.
          const isLast = index === rows.length - 1
          return (
            <View key={index} style={[styles.row, isLast && styles.last]}>
              <View style={[styles.marker, marker, isRound && styles.full]} />
              {!isLast && <View style={[styles.connector, line]} />}
              <Text style={styles.head}>{head}</Text>
              <Text style={styles.text}>{text}</Text>
            </View>
          )
        })}
      </View>
    </View>
  )
}

/** Rounded one by one: the line leaves each marker in its middle. */
const marker = { top: px(5), left: px(10.5), width: px(9), height: px(9) }
/**
 * On a card of 375 points the marker reaches from 11 to 20 across and the line from 15 to 16, both
 * centred on 15.5; the line begins at 18, 4 below the marker.
 */
const line = {
  top: marker.top + marker.height + px(4),
  left: marker.left + (marker.width - px(1)) / 2,
  width: px(1),
}

/**
 * The connector takes its top from `line` and its bottom from here, so it grows with the text of
 * its row. The space between rows is padding for the same reason: a margin would interrupt the
 * line.
 */
const useStyles = createCardStyles(() => ({
  block: { marginTop: 14, paddingTop: 18, paddingBottom: 16 },
  heading: {
    flexDirection: 'row',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    marginBottom: 16,
  },
  name: {
    fontFamily: QUOTE_SERIF,
    fontSize: 15,
    lineHeight: 22,
    fontWeight: '600',
    letterSpacing: 1.5,
    color: INDEX_PAPER.accent,
  },
  caption: {
    fontFamily: QUOTE_SERIF,
    fontSize: 8,
    lineHeight: 12,
    letterSpacing: 1.6,
    color: INDEX_PAPER.faint,
  },
  list: { paddingRight: 8 },
  row: { minHeight: 48, paddingLeft: 30, paddingBottom: 14 },
  last: { paddingBottom: 0 },
  marker: {
    position: 'absolute',
    borderWidth: 2,
    borderRadius: 5,
    borderColor: INDEX_PAPER.accent,
  },
  full: { backgroundColor: INDEX_PAPER.accent },
  connector: {
    position: 'absolute',
    bottom: 0,
    backgroundColor: INDEX_PAPER.accent,
    opacity: 0.46,
  },
  head: {
    fontFamily: QUOTE_SERIF,
    fontSize: 13,
    lineHeight: 19,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: INDEX_PAPER.ink,
  },
  text: {
    marginTop: 3,
    fontFamily: QUOTE_SERIF,
    fontSize: 11,
    lineHeight: 17,
    letterSpacing: 0.1,
    fontVariant: ['tabular-nums'],
    color: INDEX_PAPER.muted,
  },
}))
