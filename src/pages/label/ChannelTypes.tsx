/*
 * Draws the types of a channel as small badges, aligned to the right and split over two lines.
 * Each badge is also exported by itself for use elsewhere.
 */
import { View } from 'react-native'
import { Text } from '@/components/Text'
import { builtKey, useText } from '@/i18n/i18n'
import { createStyles } from '@/theme/styles'
import { getKeyByMode } from '@/utils/item-types'

/**
 * The second line takes whatever is left: five types give three and two, while two types leave it
 * empty and it is not drawn.
 */
const IN_FIRST_LINE = 3

export function ChannelType({ type }: { type: number }) {
  const styles = useStyles()
  const t = useText()
  // The text key is put together from the type at run time, so each type in use needs a matching
  // `tab_` text.
  return <Text style={styles.type}>{t(builtKey(`tab_${getKeyByMode(type)}`))}</Text>
}

/** The types of works that a channel is for, in at most two lines. */
export function ChannelTypes({ types = [] }: { types?: readonly number[] }) {
  const styles = useStyles()
  // Types also serve as React keys within a line, so they must not repeat.
  const lines = [types.slice(0, IN_FIRST_LINE), types.slice(IN_FIRST_LINE)]
  return (
    <View style={styles.lines}>
      {lines.map(
        (line, index) =>
          line.length > 0 && (
            <View key={index} style={styles.line}>
              {line.map((type) => (
                <ChannelType key={type} type={type} />
              ))}
            </View>
          ),
      )}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  lines: { gap: 4 },
  line: { flexDirection: 'row', justifyContent: 'flex-end', gap: 4 },
  type: {
    ...fonts.content,
    color: colors.quietText,
    paddingHorizontal: 5,
    paddingVertical: 2,
    borderRadius: 6,
    overflow: 'hidden',
    backgroundColor: colors.entryInner,
  },
}))
