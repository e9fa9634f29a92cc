/*
 * Turns works into a wall of covers with a signed footer, in light or dark. The layout is worked
 * out by layOutWall while rendering and handed to Rows, which draws the first rows at once and the
 * others in a deferred render. Four gradients blend the edges of the wall into the ground colour.
 * The footer reports its layout through `onFooterLayout`, for a caller that places something above
 * it.
 */
import { type LayoutChangeEvent, View } from 'react-native'
import { Text } from '@/kit/Text'
import { gradientStyle } from '@/platform/gradient-style'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { DateFormatter } from '@/utils/dates'
import type { Covers } from '@/utils/images'
import { CardCover } from '../CardCover'
import { coverOf } from '../cover-of'
import { PublishedBy } from '../PublishedBy'
import { useSoonWhole } from '../useGrowing'
import {
  layOutWall,
  ROW_GAP,
  WALL_HEIGHT,
  type WallLayout,
  type WallOrientation,
} from './wall-layout'

/**
 * `clear` is the ground itself without opacity: a gradient that ended in another hue would show it
 * on the way.
 */
const LOOKS = {
  light: { ground: '#fff', text: '#000', clear: 'rgba(255,255,255,0)' },
  dark: { ground: '#000', text: '#fff', clear: 'rgba(0,0,0,0)' },
}

type WallTheme = keyof typeof LOOKS

export interface WallChoices {
  /** The most covers of a row. */
  itemNum: number
  orientation: WallOrientation
  shareTheme: WallTheme
}

interface ItemSectionProps extends WallChoices {
  works: readonly Covers[]
  /** The date stands beside the app's name. */
  inlineDate?: boolean
  onFooterLayout?: (event: LayoutChangeEvent) => void
}

const FIRST_ROWS = 12

/** Works as a wall of covers, signed with the user's nickname. */
export function ItemSection({
  works,
  itemNum,
  orientation,
  shareTheme,
  inlineDate = false,
  onFooterLayout,
}: ItemSectionProps) {
  const styles = useStyles()
  const { ground, text, clear } = LOOKS[shareTheme]
  // `side` is where the gradient runs to, so the strip at the top asks for 'bottom': solid at the
  // edge, clear towards the covers.
  const fade = (side: string) => gradientStyle(`linear-gradient(to ${side}, ${ground}, ${clear})`)
  return (
    <View style={[styles.card, { backgroundColor: ground }]}>
      <View style={styles.wall}>
        <Rows wall={layOutWall(works, itemNum, orientation)} />
        <View style={[styles.fade, styles.top, fade('bottom')]} />
        <View style={[styles.fade, styles.left, fade('right')]} />
        <View style={[styles.fade, styles.right, fade('left')]} />
        <View style={[styles.fade, styles.bottom, fade('top')]} />
      </View>
      <View
        style={[styles.footer, { backgroundColor: ground }, inlineDate && styles.lowFooter]}
        onLayout={onFooterLayout}
      >
        <PublishedBy color={text} undated={inlineDate} style={styles.signature} />
        <Text style={[styles.app, { color: text }]}>
          {inlineDate ? `${DateFormatter()}·Nomra` : '记录于Nomra'}
        </Text>
      </View>
    </View>
  )
}

function Rows({ wall }: { wall: WallLayout<Covers> }) {
  const styles = useStyles()
  const beginning = { ...wall, rows: wall.rows.slice(0, FIRST_ROWS) }
  // Sizes and orientation come from the value that is drawn, not from `wall`: while a new layout
  // is still deferred, the old rows must keep their old sizes.
  const { rows, width, height, orientation } = useSoonWhole(wall, beginning)
  // Covers beside each other need two columns to be moved apart.
  const shifted = orientation === 'vertical' && (rows[0]?.length ?? 0) > 1
  // The margin of the odd places makes a shifted row half a cover taller, and the negative part of
  // marginBottom takes that back. With covers 100 high and a gap of 5, the row is 150 high, its
  // margin is -45, and the next row begins 105 further down, as in a plain wall. Centred in the
  // row, the even covers stand 25 higher than the odd ones.
  return rows.map((row, index) => (
    <View
      key={index}
      style={[
        styles.row,
        shifted && { marginBottom: ROW_GAP - height / 2, transform: [{ translateY: -height / 2 }] },
      ]}
    >
      {row.map((work, place) => {
        const box = { width, height, marginTop: shifted && place % 2 === 1 ? height / 2 : 0 }
        const isBare = !work?.image
        // The horizontal wall drops such a place and its centred row closes up; in the other walls
        // a box of full size keeps the columns in line.
        if (isBare && orientation === 'horizontal') return null
        if (!work) return <View key={place} style={box} />
        // A work without a cover keeps its place in the row; a work can stand here twice.
        return (
          <CardCover
            key={place}
            uri={isBare ? '' : coverOf(work, width)}
            style={[styles.cover, box]}
          />
        )
      })}
    </View>
  ))
}

const FADE = scale(10)

const useStyles = createStyles(({ fonts }) => ({
  card: { flexGrow: 1, minHeight: WALL_HEIGHT },
  wall: { flexGrow: 1, paddingVertical: ROW_GAP, overflow: 'hidden' },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 5,
    marginBottom: ROW_GAP,
  },
  cover: { flexShrink: 0, borderRadius: scale(4) },
  fade: { position: 'absolute' },
  top: { top: -1, left: 0, right: 0, height: FADE },
  bottom: { bottom: -1, left: 0, right: 0, height: FADE },
  left: { left: -1, top: 0, bottom: 0, width: FADE },
  right: { right: -1, top: 0, bottom: 0, width: FADE },
  footer: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    marginTop: -1,
    padding: 10,
    paddingTop: scale(20),
  },
  lowFooter: { paddingVertical: scale(15) },
  signature: { flexShrink: 1 },
  app: { ...fonts.title, flexShrink: 0 },
}))
