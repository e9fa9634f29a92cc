/*
 * Shows the works of one day in a cell: one large cover, with a number if there are more, or up to
 * four small ones. The sizes are worked out from a seventh of the window, and both layouts take
 * theirs from the same calculation.
 */
import { View } from 'react-native'
import { Text } from '@/kit/Text'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { useAppSize } from '@/theme/useAppSize'
import type { Marking } from '@/views/calendar/calendar-types'
import { CalendarCover } from './CalendarCover'
import { type CoveredWork, coverSize } from './covers'

interface DayMarkingProps extends Pick<Marking<CoveredWork>, 'item' | 'items' | 'itemCount'> {
  /** Up to four small covers in the place of a large one with a number. */
  multiCover: boolean
}

const MOST_COVERS = 4
const GAP = 1
const SMALL_WIDTH = scale(24)

/** In a window that has become narrow they get smaller, or they would lie over the next day. */
function useCoverSizes() {
  const column = useAppSize().width / 7
  // With covers 44 wide and gaps of 1, a column of 50 leaves the share at 1, while one of 40 gives
  // 40 / 46, about 0.87, and a cover some 38 wide. Covers never grow beyond their own size.
  const share = Math.min(1, column / (coverSize.width + 2 * GAP))
  const height = share * coverSize.height
  // Two small ones and their gap are as high as a large one: 60 gives 29.5 each.
  return {
    large: { width: share * coverSize.width, height },
    small: { width: share * SMALL_WIDTH, height: (height - GAP) / 2 },
  }
}

/** The covers of a day. */
export function DayMarking({ item, items, itemCount, multiCover }: DayMarkingProps) {
  const styles = useStyles()
  const { large, small } = useCoverSizes()
  if (itemCount === 0) return null
  // A single work gets the large cover in this mode too. The box is two small covers and a gap
  // wide, so the third wraps to a second row; works after the fourth are left out without a
  // number.
  if (multiCover && itemCount > 1) {
    return (
      <View style={[styles.covers, { width: 2 * small.width + GAP }]}>
        {items.slice(0, MOST_COVERS).map((work) => (
          <CalendarCover key={work.id} work={work} style={small} />
        ))}
      </View>
    )
  }
  return (
    <View>
      <CalendarCover work={item} style={large} />
      {itemCount > 1 && (
        <View style={styles.badge}>
          <Text style={styles.count}>{itemCount}</Text>
        </View>
      )}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts, dark }) => ({
  covers: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    gap: GAP,
  },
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
