/*
 * Draws a row of chips for the lists and labels of a work, lists first, and sends each press to
 * the matching page. Both kinds share Chip, which knows only how to look and what to call; the
 * destination is settled by the callback it is given.
 */
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Strip } from '@/kit/Strip'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { LabelRef, UserLabel } from '@/types/record'
import { kindOf } from '@/utils/label-kinds'
import { navigation } from '@/utils/navigation'
import { openCollectedRank } from '@/views/collected-rank'

interface Props {
  lists: readonly UserLabel[]
  labels: readonly LabelRef[]
}

/** The lists and labels that hold a work, in one line that scrolls; each leads on. */
export function ChipRow({ lists, labels }: Props) {
  const styles = useStyles()
  // Without this the strip would still take up its height of 44 with nothing in it.
  if (lists.length === 0 && labels.length === 0) return null
  return (
    <Strip contentContainerStyle={styles.row} testID="item-chips">
      {lists.map((list) => (
        <Chip key={list.id} list name={list.content} onPress={() => openList(list)} />
      ))}
      {labels.map(({ id, label, content }) => (
        <Chip
          key={id}
          name={content}
          onPress={() => navigation.navigate('UserItemLabel', { id, label, content })}
        />
      ))}
    </Strip>
  )
}

function openList(list: UserLabel): void {
  const { id, content, items } = list
  // A collected list is handed over whole to its own opener; others pass just the three members
  // that RankingList is given.
  if (kindOf(list) === 'collected') openCollectedRank(list)
  else navigation.navigate('RankingList', { ranking: { id, content, items } })
}

function Chip({
  list = false,
  name,
  onPress,
}: {
  /**
   * Changes only the look and the test id: a list gets a bookmark before its name.
   */
  list?: boolean
  name: string
  onPress: () => void
}) {
  const styles = useStyles()
  const { colors } = useTheme()
  return (
    <Press
      style={styles.chip}
      onPress={onPress}
      hitSlop={HIT_SLOP}
      testID={list ? 'item-list' : 'item-label'}
    >
      {list && <Icon name="bookmark-outline" size={15} color={colors.brandText} />}
      <Text style={styles.text} numberOfLines={1}>
        {name}
      </Text>
    </Press>
  )
}

const HEIGHT = 30
/**
 * Adds 7 above and below the chip's 30, which makes 44, exactly the height of the row; change the
 * three together.
 */
const HIT_SLOP = { top: 7, bottom: 7 }

/**
 * The text may shrink, so a long name is cut within the chip's 220 instead of running past it.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  // As high as a finger needs; the row would cut off what reaches further.
  row: { height: 44, alignItems: 'center', gap: 8, paddingHorizontal: 16 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    height: HEIGHT,
    maxWidth: 220,
    paddingHorizontal: 12,
    borderRadius: HEIGHT / 2,
    backgroundColor: colors.entryInner,
  },
  text: { ...fonts.subtitle, flexShrink: 1 },
}))
