import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { GlassLayer, useGlassSurface } from '@/kit/Glass'
import { Gradient } from '@/kit/Gradient'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { LabelRef } from '@/types/record'

interface Props {
  labels: readonly LabelRef[]
  onLabels: () => void
  /** Who can read the note; undefined where the user's setting decides. */
  type: string | undefined
  onType: () => void
}

/** The note's labels and visibility, in a bar that floats over the text. */
export function NoteOptions({ labels, onLabels, type, onType }: Props) {
  const styles = useStyles()
  const { dark } = useTheme()
  const { bottom } = useSafeAreaInsets()
  const t = useText()
  const glass = useGlassSurface(HEIGHT / 2, 0.85)
  const ground = dark ? 'rgba(0,0,0,0.8)' : 'rgba(255,255,255,0.85)'
  const [first] = labels
  return (
    <View style={[styles.layer, { paddingBottom: bottom + 12 }]} pointerEvents="box-none">
      {!glass.hasBlur && (
        <Gradient
          colors={[ground, ground]}
          fadeIn
          towards="bottom"
          style={StyleSheet.absoluteFill}
        />
      )}
      <View style={styles.bar} testID="note-options">
        <GlassLayer glass={glass} />
        <Option
          title={t('label')}
          value={first ? `#${first.content}` : t('none')}
          more={labels.length - 1}
          fills
          onPress={onLabels}
          testID="note-labels"
        />
        {type !== undefined && (
          <>
            <View style={styles.line} />
            <Option title={t('feed_input_type')} value={type} onPress={onType} testID="note-type" />
          </>
        )}
      </View>
    </View>
  )
}

interface OptionProps {
  title: string
  value: string
  /** How many values there are beside the one that shows. */
  more?: number
  /** Takes the room that the other one leaves. */
  fills?: boolean
  onPress: () => void
  testID: string
}

function Option({ title, value, more = 0, fills, onPress, testID }: OptionProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  return (
    <Press style={[styles.option, fills && styles.filling]} onPress={onPress} testID={testID}>
      <Text style={styles.title}>{title}</Text>
      <Text style={[styles.value, fills && styles.filling]} numberOfLines={1}>
        {value}
      </Text>
      {more > 0 && <Text style={styles.more}>{`+${more}`}</Text>}
      <Icon name="chevron-right" size={18} color={colors.inactiveColor} />
    </Press>
  )
}

const HEIGHT = 50

const useStyles = createStyles(({ colors, fonts, dark }) => ({
  layer: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    alignItems: 'center',
    paddingTop: 24,
    paddingHorizontal: 20,
  },
  bar: {
    width: '100%',
    maxWidth: 500,
    height: HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: HEIGHT / 2,
    boxShadow: dark ? '0 4px 18px rgba(0,0,0,0.5)' : '0 4px 18px rgba(20,30,50,0.16)',
  },
  line: { width: StyleSheet.hairlineWidth, height: 22, backgroundColor: colors.inactiveColor },
  filling: { flex: 1 },
  option: {
    height: HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingLeft: 16,
    paddingRight: 10,
  },
  title: { ...fonts.subtitle },
  value: { ...fonts.subtitle, textAlign: 'right', color: colors.quietText },
  more: {
    ...fonts.body,
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: 9,
    overflow: 'hidden',
    color: colors.onBrand,
    backgroundColor: colors.brand,
  },
}))
