import { View } from 'react-native'
import { Text } from '@/kit/Text'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import type { Marking } from '@/views/calendar/calendar-types'
import { CalendarCover } from './CalendarCover'
import { type CoveredWork, coverSize } from './covers'

interface DayMarkingProps extends Pick<Marking<CoveredWork>, 'item' | 'items' | 'itemCount'> {
  /** Up to four small covers in the place of a large one with a number. */
  multiCover: boolean
}

const MOST_COVERS = 4

/** The covers of a day. */
export function DayMarking({ item, items, itemCount, multiCover }: DayMarkingProps) {
  const styles = useStyles()
  if (itemCount === 0) return null
  if (multiCover && itemCount > 1) {
    return (
      <View style={styles.covers}>
        {items.slice(0, MOST_COVERS).map((work) => (
          <CalendarCover key={work.id} work={work} style={styles.small} />
        ))}
      </View>
    )
  }
  return (
    <View>
      <CalendarCover work={item} style={coverSize} />
      {itemCount > 1 && (
        <View style={styles.badge}>
          <Text style={styles.count}>{itemCount}</Text>
        </View>
      )}
    </View>
  )
}

const GAP = 1
const SMALL_WIDTH = scale(24)

const useStyles = createStyles(({ colors, fonts, dark }) => ({
  covers: {
    width: 2 * SMALL_WIDTH + GAP,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    gap: GAP,
  },
  small: { width: SMALL_WIDTH, height: (coverSize.height - GAP) / 2 },
  badge: {
    position: 'absolute',
    right: 1,
    bottom: 1,
    minWidth: 16,
    height: 16,
    paddingHorizontal: 4,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 2,
    backgroundColor: dark ? colors.card : 'rgba(0,0,0,0.8)',
  },
  count: { ...fonts.label, ...fonts.faceBold, color: '#fff' },
}))
