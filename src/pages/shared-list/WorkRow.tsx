/*
 * Draws one work of a list as two separate touch areas: the work itself, which opens it, and the
 * user's own state. The progress record serves both: all its entries give the number of members
 * who have finished, and the entry under uid gives the user's state. That state selects the text
 * or icon and decides whether a step and a bar are shown.
 */
import { View } from 'react-native'
import { type TextKey, useText } from '@/i18n/i18n'
import { column } from '@/kit/frames'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { SharedListItem } from '@/types/shared-list'
import { getItemThumbImage } from '@/utils/images'
import { getIconByMode } from '@/utils/item-types'
import { ProgressBar } from '@/views/shared-lists/ProgressBar'
import {
  getItemDoneCount,
  getProgressRatio,
  getProgressState,
  getProgressStep,
  type Progress,
  type ProgressState,
} from '@/views/shared-lists/progress'

/**
 * The satisfies clause makes the compiler demand a text for every progress state, while as const
 * keeps the exact keys that t accepts. The progress dialog uses the same table, so both name a
 * state alike.
 */
export const STATE_KEYS = {
  unmapped: 'shared_list_unmapped',
  todo: 'shared_list_state_todo',
  doing: 'shared_list_state_doing',
  done: 'shared_list_state_done',
} as const satisfies Record<ProgressState, TextKey>

interface Props {
  item: SharedListItem
  /** The members' states, by their ids. */
  progress: Record<string, Progress> | undefined
  uid: string
  onOpen: () => void
  onState: () => void
}

/** A work of the list: how many have finished it, and how far the user is. */
export function WorkRow({ item, progress, uid, onOpen, onState }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const { title, image, type, info } = item
  // Takes the first four digits in a row, wherever they stand: '2019-05-01' gives 2019. Without a
  // date or a match, exec returns null, the empty array stands in, and year is undefined, so no
  // year is drawn.
  const [year] = /\d{4}/.exec(info.pubdate ?? '') ?? []
  // Counts over the members' entries, the user's included. At 0 the line is left out.
  const finished = getItemDoneCount(progress)
  return (
    <View style={styles.row} testID="shared-list-work">
      <Press style={styles.work} onPress={onOpen} testID="shared-list-open">
        <Image source={{ uri: getItemThumbImage({ image }) }} style={styles.cover} />
        <View style={styles.texts}>
          <Text style={styles.title} numberOfLines={1}>
            {title}
          </Text>
          <View style={styles.line}>
            <Icon name={getIconByMode(type)} size={16} color={colors.quietText} />
            {year && <Text style={styles.small}>{year}</Text>}
          </View>
          {finished > 0 && (
            <Text style={styles.small} numberOfLines={1}>
              {t('shared_list_item_done_count', { count: finished })}
            </Text>
          )}
        </View>
      </Press>
      <OwnState row={progress?.[uid]} title={title} onPress={onState} />
    </View>
  )
}

/**
 * The row is undefined if the list has no progress yet or the user has no entry in it.
 */
interface OwnStateProps {
  row: Progress | undefined
  title: string
  onPress: () => void
}

function OwnState({ row, title, onPress }: OwnStateProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // Worked out even for a missing row, so there is always a state to name. For 'unmapped' a plus
  // icon is drawn in place of the name, which then remains only in the spoken label.
  const state = getProgressState(row)
  const name = t(STATE_KEYS[state])
  const ratio = state === 'doing' ? getProgressRatio(row) : null
  // Empty unless there is a ratio. The label filters empty parts out, so a finished work is read
  // as its title and state, without a trailing comma.
  const step = ratio ? getProgressStep(row) : ''
  return (
    <Press
      style={styles.state}
      onPress={onPress}
      accessibilityLabel={[title, name, step].filter(Boolean).join(', ')}
      testID="shared-list-state"
    >
      {state === 'unmapped' ? (
        <Icon name="plus-circle-outline" size={26} color={colors.brandText} />
      ) : (
        <Text style={[styles.stateText, state !== 'todo' && styles.begun]} numberOfLines={2}>
          {name}
        </Text>
      )}
      {ratio && (
        <>
          <Text style={styles.step} numberOfLines={1}>
            {step}
          </Text>
          <ProgressBar percent={ratio.percent} style={styles.bar} />
        </>
      )}
    </Press>
  )
}

/**
 * The state column has a fixed width of 88, so the states line up below each other and a long
 * title is cut short instead of pushing them aside. The bar is narrower, at 56, to fit within it.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  row: {
    ...column,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: 16,
    paddingRight: 8,
  },
  work: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8 },
  cover: { width: 50, height: 71, borderRadius: 6 },
  texts: { flex: 1, gap: 6 },
  title: { fontWeight: '500' },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  small: { ...fonts.body, color: colors.quietText },
  state: {
    width: 88,
    // No tap falls between the rows.
    alignSelf: 'stretch',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    paddingHorizontal: 4,
  },
  stateText: { ...fonts.subtitle, color: colors.quietText, textAlign: 'center' },
  begun: { color: colors.brandText, fontWeight: '500' },
  step: { ...fonts.body, color: colors.quietText, fontVariant: ['tabular-nums'] },
  bar: { width: 56, height: 4 },
}))
