/*
 * Lets the user pick a font scale with a slider. The slider works on positions in FONT_SCALES, and
 * each move is turned back into the scale at that position, so the parent holds a scale and never
 * an index.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Slider } from '@/kit/Slider'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { FONT_SCALES, fontSizeKey } from './font-sizes'

interface Props {
  value: number
  onChange: (value: number) => void
}

/** From small to large letters; the sizes at its ends do not follow the setting. */
export function FontSizeSlider({ value, onChange }: Props) {
  const styles = useStyles()
  const t = useText()
  // A scale that is not in the list gives -1, and the slider then stands at the position of scale
  // 1. The value itself stays untouched until the user moves the slider. Positions start at 0, so
  // five scales would give a max of 4.
  const step = FONT_SCALES.indexOf(value)
  return (
    <View style={styles.row}>
      <Text style={styles.small} aria-hidden>
        A
      </Text>
      <Slider
        label={t('setting_view_font')}
        text={t(fontSizeKey(value))}
        value={step < 0 ? FONT_SCALES.indexOf(1) : step}
        max={FONT_SCALES.length - 1}
        onChange={(next) => onChange(FONT_SCALES[next])}
        style={styles.slider}
        testID="font-size-slider"
      >
        <View style={styles.track}>
          {FONT_SCALES.map((scale) => (
            <View key={scale} style={styles.mark} />
          ))}
        </View>
      </Slider>
      <Text style={styles.large} aria-hidden>
        A
      </Text>
    </View>
  )
}

const useStyles = createStyles(({ colors, dark }) => {
  // Track and marks share this colour, so the marks show only by their height, 12 against 4.
  const line = dark ? colors.border : colors.entryLine
  return {
    row: {
      minHeight: 60,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      paddingHorizontal: 16,
    },
    small: { fontSize: 13, lineHeight: 18, fontWeight: 'bold' },
    large: { fontSize: 22, lineHeight: 28, fontWeight: 'bold' },
    slider: { flex: 1 },
    track: {
      height: 4,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      marginHorizontal: 12,
      borderRadius: 2,
      backgroundColor: line,
    },
    mark: { width: 4, height: 12, borderRadius: 2, backgroundColor: line },
  }
})
