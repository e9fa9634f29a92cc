import { View } from 'react-native'
import { builtKey, useText } from '@/i18n/i18n'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { getKeyByMode } from '@/utils/item-types'

export function ChannelType({ type }: { type: number }) {
  const styles = useStyles()
  const t = useText()
  return <Text style={styles.type}>{t(builtKey(`tab_${getKeyByMode(type)}`))}</Text>
}

interface Props {
  types?: readonly number[]
  /** How many stand side by side. */
  perLine: 2 | 3
}

/** The types of works that a channel is for. */
export function ChannelTypes({ types = [], perLine }: Props) {
  const styles = useStyles()
  const lines = [0, 1, 2].map((line) => types.slice(line * perLine, (line + 1) * perLine))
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
