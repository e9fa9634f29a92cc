import { View } from 'react-native'
import Svg, { Rect } from 'react-native-svg'
import { Press } from '@/components/Press'
import { type TextKey, useText } from '@/i18n/i18n'
import type { UserSetting } from '@/state/user-setting'
import { createStyles, useTheme } from '@/theme/styles'
import { useAppSize } from '@/theme/useAppSize'

type ViewMode = NonNullable<UserSetting['viewMode']>
type Box = readonly [x: number, y: number, width: number, height: number]

const WIDTH = 96
const HEIGHT = 64
const LINE = 5

const rows = [0, 1, 2].flatMap((row): Box[] => {
  const y = row * 27
  return [
    [0, y, 15, 21],
    [23, y + 3, 62, LINE],
    [23, y + 13, 38, LINE],
  ]
})

const largeRow: Box[] = [
  [0, 0, 44, HEIGHT],
  ...[0.6, 0.45, 0.9, 0.7, 0.35].map((share, line): Box => [52, 3 + line * 13, 44 * share, LINE]),
]

/** Covers with a line below, as far down as the picture goes. */
function grid(columns: number): Box[] {
  const gap = 8
  const width = (WIDTH - gap * (columns - 1)) / columns
  const height = width * 1.4
  return Array.from({ length: 3 * columns }, (_, cell): Box[] => {
    const x = (cell % columns) * (width + gap)
    const y = Math.floor(cell / columns) * (height + LINE + 12)
    return [
      [x, y, width, height],
      [x, y + height + 4, width * 0.7, LINE],
    ]
  }).flat()
}

const VIEWS: { mode: ViewMode; label: TextKey; picture: Box[] }[] = [
  { mode: 1, label: 'record_view_list', picture: rows },
  { mode: 4, label: 'record_view_large', picture: largeRow },
  { mode: 2, label: 'record_view_grid_three', picture: grid(3) },
  { mode: 3, label: 'record_view_grid_four', picture: grid(4) },
]

interface Props {
  value: ViewMode
  onChange: (mode: ViewMode) => void
}

/** The ways to draw a list of works, each as a small picture of it. */
export function ViewPicker({ value, onChange }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const wide = useAppSize().width >= 700
  return (
    <View style={styles.views} role="radiogroup" aria-label={t('calendar_view')}>
      {VIEWS.map(({ mode, label, picture }) => {
        const chosen = mode === value
        return (
          <Press
            key={mode}
            style={[styles.view, wide && styles.wide, chosen && styles.chosen]}
            onPress={() => onChange(mode)}
            accessibilityRole="radio"
            aria-checked={chosen}
            accessibilityLabel={t(label)}
            testID={`record-view-${mode}`}
          >
            <Svg width="100%" height="100%" viewBox={`0 0 ${WIDTH} ${HEIGHT}`} aria-hidden>
              {picture.map(([x, y, width, height]) => (
                <Rect
                  key={`${x},${y}`}
                  x={x}
                  y={y}
                  width={width}
                  height={height}
                  rx={2}
                  fill={chosen ? colors.text : colors.inactiveColor}
                  fillOpacity={chosen ? 1 : 0.45}
                />
              ))}
            </Svg>
          </Press>
        )
      })}
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  views: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  view: {
    flexGrow: 1,
    flexBasis: '40%',
    aspectRatio: 1.4,
    padding: 20,
    borderRadius: 14,
    borderWidth: 2,
    borderColor: colors.card,
    backgroundColor: colors.card,
  },
  wide: { flexBasis: '20%' },
  chosen: { borderColor: colors.text },
}))
