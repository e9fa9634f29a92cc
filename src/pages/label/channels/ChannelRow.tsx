/*
 * Draws one channel in the sortable list, with its picture, name, use count and types. Managing
 * adds a select mark in front and an edit button and a menu icon behind. All state comes from the
 * parent, and each action goes back through its own callback.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { UserLabel } from '@/types/record'
import { SelectMark } from '@/views/manage/SelectMark'
import { ChannelIcons } from '@/views/records/ChannelIcons'
import { ChannelTypes } from './ChannelTypes'
import { pictureOf } from './channel-rows'

interface Props {
  channel: UserLabel
  /** How many works use it; undefined until they are counted. */
  count?: number
  /**
   * Decides which controls are shown; onToggle and onEdit can be reached only while it is true,
   * onPress at any time.
   */
  managing: boolean
  selected: boolean
  onPress: () => void
  onToggle: () => void
  onEdit: () => void
}

/**
 * Sizes both the icon and the round ground behind it, whose radius is half of this.
 */
const PICTURE = 40

export function ChannelRow({
  channel,
  count,
  managing,
  selected,
  onPress,
  onToggle,
  onEdit,
}: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const { content, options } = channel
  // The select mark and the edit button lie outside the Press, so using them doesn't open the
  // channel. The count is compared with undefined and not tested for truth, because 0 is a real
  // count that must be shown while an unknown one leaves the text blank.
  return (
    <View style={styles.row} testID="channel-row">
      {managing && (
        <SelectMark selected={selected} onPress={onToggle} name={content} testID="channel-select" />
      )}
      <Press style={styles.channel} onPress={onPress} testID="channel-open">
        <View style={styles.picture}>
          <ChannelIcons channels={pictureOf(options)} size={PICTURE} ground={colors.entryInner} />
        </View>
        <View style={styles.texts}>
          <Text numberOfLines={1}>{content}</Text>
          <Text style={styles.count} numberOfLines={1} testID="channel-count">
            {count === undefined ? '' : `记录 ${count} 条`}
          </Text>
        </View>
        {/* The controls leave less room for the name. */}
        <ChannelTypes types={options.relativeTypes} perLine={managing ? 2 : 3} />
      </Press>
      {managing && (
        <>
          <IconButton
            name="square-edit-outline"
            size={20}
            color={colors.quietText}
            onPress={onEdit}
            accessibilityLabel={`${t('edit')} ${content}`}
            testID="channel-edit"
          />
          <Icon name="menu" size={22} color={colors.quietText} />
        </>
      )}
    </View>
  )
}

/**
 * The pressable part fills the full height that the list gives the row, so a press above or below
 * the text opens the channel too. The texts take the spare width, which moves the types to the
 * right edge.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  row: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  channel: { flex: 1, height: '100%', flexDirection: 'row', alignItems: 'center', gap: 10 },
  picture: {
    width: PICTURE,
    height: PICTURE,
    borderRadius: PICTURE / 2,
    backgroundColor: colors.entryInner,
  },
  texts: { flex: 1, gap: 4 },
  count: { ...fonts.body, color: colors.quietText },
}))
