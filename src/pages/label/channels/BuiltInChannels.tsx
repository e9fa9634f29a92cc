/*
 * Offers the built-in channels for books and for movies as chips under two headings. A press hands
 * the caller both the channel and the type of the section it was pressed in, since the caller
 * needs that type for its draft. Nothing is kept here.
 */
import { ScrollView, View } from 'react-native'
import type { ChannelInfo } from '@/constants/channels'
import { COMMON } from '@/constants/common'
import { useText } from '@/i18n/i18n'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { ItemType } from '@/types/item'
import { AllChannelInfo } from '@/utils/channels'
import { ChannelIcons } from '@/views/records/ChannelIcons'

/**
 * Each key serves as the React key and as the text key of the heading, so it must exist among the
 * translations. The type picks the channels listed below it.
 */
const SECTIONS = [
  { key: 'book', type: COMMON.BOOK },
  { key: 'movie', type: COMMON.MOVIE },
] as const

/**
 * The type is that of the section, passed separately so that the caller doesn't have to work it
 * out from the channel.
 */
interface Props {
  onChoose: (channel: ChannelInfo, type: ItemType) => void
}

/** The channels that the app knows, for a channel of the user's own to stand for. */
export function BuiltInChannels({ onChoose }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // The entry with the value none is left out, as it names no channel that one could stand for.
  // Chip keys need to be unique only within their own section, so the same value may appear under
  // both headings.
  return (
    <ScrollView contentContainerStyle={styles.content} showsVerticalScrollIndicator={false}>
      {SECTIONS.map(({ key, type }) => (
        <View key={key}>
          <Text style={styles.title} accessibilityRole="header">
            {t(key)}
          </Text>
          <View style={styles.chips}>
            {AllChannelInfo(type)
              .filter(({ value }) => value !== 'none')
              .map((channel) => (
                <Press
                  key={channel.value}
                  style={styles.chip}
                  onPress={() => onChoose(channel, type)}
                  testID={`built-in-${channel.value}`}
                >
                  <ChannelIcons channels={[channel]} size={24} ground={colors.entryPanel} />
                  <Text style={styles.name}>{channel.label}</Text>
                </Press>
              ))}
          </View>
        </View>
      ))}
    </ScrollView>
  )
}

/**
 * A radius of 22 is half the least height of 44, which gives a chip of that height fully round
 * ends.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  content: { paddingHorizontal: 16, paddingBottom: 8 },
  title: { ...fonts.subtitle, color: colors.quietText, paddingVertical: 10 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  chip: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingLeft: 10,
    paddingRight: 14,
    borderRadius: 22,
    backgroundColor: colors.entryInner,
  },
  name: fonts.subtitle,
}))
