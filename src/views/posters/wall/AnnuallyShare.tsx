/*
 * Lays the summary of a year or month over a wall of covers drawn by ItemSection. The wall lies in
 * the flow and gives the card its height; the dark veil with the texts is placed absolutely on top
 * and ends where the footer begins. Two heights measured after layout tie them together: the
 * footer's sets the lower edge of the veil, and both added are the least height of the card.
 */
import { useState } from 'react'
import { View } from 'react-native'
import { Icon } from '@/kit/icons/Icon'
import { Text } from '@/kit/Text'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import type { Covers } from '@/utils/images'
import { ItemSection, type WallChoices } from './ItemSection'
import type { SharedYear, SummaryLine } from './year-share'

/**
 * Counted in rows of full width, since the cut is made on the works: with 10 columns at most 150
 * are passed on. A wall that settles on fewer columns can have more rows than this.
 */
const MOST_ROWS = 15

interface AnnuallyShareProps extends WallChoices, SharedYear {
  works: readonly Covers[]
  /**
   * Drawn with `prefix` as the key, so no two lines may share one.
   */
  lines: readonly SummaryLine[]
}

/** What a year, or a month of it, has brought, over a dimmed wall of its covers. */
export function AnnuallyShare({
  year,
  month,
  works,
  lines,
  itemNum,
  ...choices
}: AnnuallyShareProps) {
  const styles = useStyles()
  // Both heights are 0 until the first layout is reported, so until then the veil covers the
  // footer too.
  const [footer, setFooter] = useState(0)
  const [summary, setSummary] = useState(0)
  const columns = itemNum * 2
  return (
    <View style={[styles.card, { minHeight: summary + footer }]}>
      <ItemSection
        {...choices}
        itemNum={columns}
        works={works.slice(0, columns * MOST_ROWS)}
        inlineDate
        onFooterLayout={({ nativeEvent }) => setFooter(nativeEvent.layout.height)}
      />
      <View style={[styles.veil, { bottom: footer }]}>
        {/* A long label can be higher than the wall of a few covers. */}
        <View
          style={styles.summary}
          onLayout={({ nativeEvent }) => setSummary(nativeEvent.layout.height)}
        >
          <View style={styles.head}>
            <Text style={styles.title}>{month ? `${year}年${month}月` : `${year}年`}</Text>
            <Text style={styles.intro}>你一共</Text>
          </View>
          {lines.map(({ prefix, count, unit, color = '#fff', star }) => (
            <View key={prefix} style={styles.line}>
              <Text style={styles.word}>{prefix}</Text>
              <Text style={[styles.count, { color }]}>{count}</Text>
              {unit && <Text style={styles.word}>{unit}</Text>}
              {star && <Icon name="star" size={scale(20)} color="#f1c40f" />}
            </View>
          ))}
        </View>
      </View>
    </View>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  card: { flexGrow: 1, backgroundColor: '#000' },
  veil: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    backgroundColor: 'rgba(0,0,0,0.7)',
  },
  summary: { alignItems: 'center', paddingBottom: scale(10) },
  head: {
    alignItems: 'center',
    marginBottom: scale(20),
    paddingTop: scale(80),
    paddingHorizontal: scale(40),
  },
  title: {
    ...fonts.h1,
    marginBottom: scale(5),
    fontWeight: 'bold',
    color: '#fff',
    textAlign: 'center',
  },
  intro: { ...fonts.title, color: '#ddd' },
  line: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'center',
    marginHorizontal: scale(40),
    marginBottom: scale(10),
  },
  word: { ...fonts.h4, color: '#ddd' },
  count: {
    ...fonts.h1,
    paddingHorizontal: scale(8),
    fontWeight: 'bold',
    textAlign: 'center',
  },
}))
