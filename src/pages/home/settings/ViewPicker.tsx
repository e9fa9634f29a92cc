/*
 * Shows the ways to draw a list as cards with small drawings made of rectangles. The drawings are
 * worked out once at load, in one coordinate space shared by all cards, and only their colour
 * depends on the choice. Four views are common to all types, and some types have one of their own
 * that takes precedence while it is on. The choice belongs to the parent: a press hands over just
 * the fields to change.
 */
import { View } from 'react-native'
import Svg, { Rect } from 'react-native-svg'
import { type TextKey, useText } from '@/i18n/i18n'
import { Press } from '@/kit/Press'
import type { UserSetting } from '@/state/user-setting'
import { createStyles, useTheme } from '@/theme/styles'
import { useAppSize } from '@/theme/useAppSize'
import { type ListType, type OwnViewChoice, ownViewOf, setOwnView } from '@/views/records/own-views'
import type { ViewDraft } from './view-draft'

type ViewMode = NonNullable<UserSetting['viewMode']>
/**
 * Measured in the units of the viewBox, not in pixels. ViewCard uses x and y as the key, so no two
 * boxes of one picture may share both.
 */
type Box = readonly [x: number, y: number, width: number, height: number]

/**
 * Size of the viewBox in ViewCard. The boxes below are laid out for it, and a new picture must be
 * too.
 */
const WIDTH = 96
const HEIGHT = 64
const LINE = 5

/**
 * Three rows start at 0, 27 and 54. The last cover would end at 75, below the height of 64, which
 * makes the list look as if it went on.
 */
const rows = [0, 1, 2].flatMap((row): Box[] => {
  const y = row * 27
  return [
    [0, y, 15, 21],
    [23, y + 3, 62, LINE],
    [23, y + 13, 38, LINE],
  ]
})

/**
 * A cover over the full height with five lines beside it at 3, 16, 29, 42 and 55. The longest
 * share, 0.9, gives 39.6 units of the 44 left between 52 and the right edge.
 */
const largeRow: Box[] = [
  [0, 0, 44, HEIGHT],
  ...[0.6, 0.45, 0.9, 0.7, 0.35].map((share, line): Box => [52, 3 + line * 13, 44 * share, LINE]),
]

/** Covers with a line below, as far down as the picture goes. */
function grid(columns: number): Box[] {
  const gap = 8
  // What the gaps leave is split evenly: four columns give (96 - 24) / 4 = 18, three give about
  // 26.7.
  const width = (WIDTH - gap * (columns - 1)) / columns
  const height = width * 1.4
  // Three rows are enough to fill the picture: with four columns they start at 0, 42.2 and 84.4,
  // the last already below the edge.
  return Array.from({ length: 3 * columns }, (_, cell): Box[] => {
    // Cells run from left to right and then down. With four columns, cell 5 is in the second
    // column of the second row, at x = 26 and y = 42.2.
    const x = (cell % columns) * (width + gap)
    const y = Math.floor(cell / columns) * (height + LINE + 12)
    return [
      [x, y, width, height],
      [x, y + height + 4, width * 0.7, LINE],
    ]
  }).flat()
}

/**
 * Drawn in this order, which is not that of the mode numbers. The mode is what gets stored and
 * what the testID is built from.
 */
const VIEWS: { mode: ViewMode; label: TextKey; picture: Box[] }[] = [
  { mode: 1, label: 'record_view_list', picture: rows },
  { mode: 4, label: 'record_view_large', picture: largeRow },
  { mode: 2, label: 'record_view_grid_three', picture: grid(3) },
  { mode: 3, label: 'record_view_grid_four', picture: grid(4) },
]

/** Spines of all heights on a board. */
const shelf: Box[] = [
  ...[18, 26, 22, 29, 17, 24, 30, 19, 27, 21, 28, 16, 25, 23].map(
    (height, i): Box => [1 + i * 6.8, 60 - 2 * height, 5.6, 2 * height],
  ),
  [0, 61, WIDTH, 3],
]

/** Tickets of uneven heights, two below each other. */
const tickets = [
  [34, 22],
  [24, 32],
  [30, 26],
].flatMap(([upper, lower], column): Box[] => [
  [column * 34, 1, 28, upper],
  [column * 34, upper + 7, 28, lower],
])

/** Views that only lists of one type have. */
const OWN_VIEWS: Partial<Record<ListType, { label: TextKey; testID: string; picture: Box[] }>> = {
  book: { label: 'record_view_book_arrangement', testID: 'book-view-spines', picture: shelf },
  movie: { label: 'record_view_movie_tickets', testID: 'movie-view-tickets', picture: tickets },
  show: { label: 'record_view_movie_tickets', testID: 'show-view-tickets', picture: tickets },
}

/**
 * Narrower than the whole draft, so the picker can neither see nor change tabs, statuses and
 * labels.
 */
type ViewChoice = Pick<ViewDraft, 'viewMode'> & OwnViewChoice

interface Props {
  /** Of the works in the list. */
  type: ListType
  value: ViewChoice
  /**
   * Gets only the changed fields; the parent must merge them into what it has.
   */
  onChange: (change: Partial<ViewChoice>) => void
}

/** The ways to draw a list of works, each as a small picture of it. */
export function ViewPicker({ type, value, onChange }: Props) {
  const styles = useStyles()
  const t = useText()
  // Undefined for a type without a view of its own, which leaves out the fifth card.
  const ownView = OWN_VIEWS[type]
  // While the own view is on, viewMode still holds the last common one, so the common cards must
  // check this flag or two cards would look chosen. For the same reason a press on a common card
  // also switches the own view off; setting viewMode alone would change nothing to be seen.
  const isOwn = ownViewOf(type, value) !== null
  return (
    <View style={styles.views} role="radiogroup" aria-label={t('calendar_view')}>
      {VIEWS.map(({ mode, label, picture }) => (
        <ViewCard
          key={mode}
          picture={picture}
          chosen={!isOwn && mode === value.viewMode}
          onPress={() => onChange({ viewMode: mode, ...setOwnView(type, false) })}
          label={t(label)}
          testID={`record-view-${mode}`}
        />
      ))}
      {ownView && (
        <ViewCard
          picture={ownView.picture}
          chosen={isOwn}
          onPress={() => onChange(setOwnView(type, true))}
          label={t(ownView.label)}
          testID={ownView.testID}
          alone
        />
      )}
    </View>
  )
}

interface CardProps {
  picture: Box[]
  chosen: boolean
  onPress: () => void
  label: string
  testID: string
  /** Has a line for itself where two cards fill one. */
  alone?: boolean
}

/**
 * The corner radius is at most a quarter of the width, so narrow boxes stay boxes: a spine of 5.6
 * gets 1.4, a cover of 15 the full 2.
 */
function ViewCard({ picture, chosen, onPress, label, testID, alone = false }: CardProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  // From here on all cards may share one line, and the wide style wins over alone, so the fifth
  // card gets no line to itself.
  const wide = useAppSize().width >= 700
  return (
    <Press
      style={[styles.view, wide ? styles.wide : alone && styles.alone, chosen && styles.chosen]}
      onPress={onPress}
      accessibilityRole="radio"
      aria-checked={chosen}
      accessibilityLabel={label}
      testID={testID}
    >
      <Svg width="100%" height="100%" viewBox={`0 0 ${WIDTH} ${HEIGHT}`} aria-hidden>
        {picture.map(([x, y, width, height]) => (
          <Rect
            key={`${x},${y}`}
            x={x}
            y={y}
            width={width}
            height={height}
            rx={Math.min(2, width / 4)}
            fill={chosen ? colors.text : colors.inactiveColor}
            fillOpacity={chosen ? 1 : 0.45}
          />
        ))}
      </Svg>
    </Press>
  )
}

/**
 * A basis of 40% lets two cards grow to fill a line, while five at 16% fit into one with their
 * gaps. The ratio of 2.9 keeps the lone card as high as the others: at a width of 360 it is 124
 * high, and a half card of 174 at ratio 1.4 is too. The border is always there in the colour of
 * the card, so choosing one does not shift the layout.
 */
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
  wide: { flexBasis: '16%' },
  alone: { flexBasis: '100%', aspectRatio: 2.9 },
  chosen: { borderColor: colors.text },
}))
