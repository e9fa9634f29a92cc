import { useAtomValue } from 'jotai'
import { useDeferredValue } from 'react'
import { type LayoutChangeEvent, View } from 'react-native'
import { useComing } from '@/kit/awaited-pictures'
import { Text } from '@/kit/Text'
import { gradientStyle } from '@/platform/gradient-style'
import { userInfoAtom } from '@/state/user-info'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { DateFormatter, DateTimeFormatter } from '@/utils/dates'
import { type Covers, getImageUrl, getItemThumbImage } from '@/utils/images'
import { CardCover, SMALL_WIDTH } from '../CardCover'
import {
  layOutWall,
  ROW_GAP,
  WALL_HEIGHT,
  type WallLayout,
  type WallOrientation,
} from './wall-layout'

const LOOKS = {
  light: {
    ground: '#fff',
    text: '#000',
    solid: 'rgba(255,255,255,1)',
    clear: 'rgba(255,255,255,0)',
  },
  dark: { ground: '#000', text: '#fff', solid: 'rgba(0,0,0,1)', clear: 'rgba(0,0,0,0)' },
}

export type WallTheme = keyof typeof LOOKS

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
  const { nickname } = useAtomValue(userInfoAtom)
  const { ground, text, solid, clear } = LOOKS[shareTheme]
  const wall = layOutWall(works, itemNum, orientation)
  const fade = (side: string) => gradientStyle(`linear-gradient(to ${side}, ${solid}, ${clear})`)
  return (
    <View style={[styles.card, { backgroundColor: ground }]}>
      <View style={styles.wall}>
        <Rows wall={wall} orientation={orientation} />
        <View style={[styles.fade, styles.top, fade('bottom')]} />
        <View style={[styles.fade, styles.left, fade('right')]} />
        <View style={[styles.fade, styles.right, fade('left')]} />
        <View style={[styles.fade, styles.bottom, fade('top')]} />
      </View>
      <View
        style={[styles.footer, { backgroundColor: ground }, inlineDate && styles.lowFooter]}
        onLayout={onFooterLayout}
      >
        <View style={styles.signature}>
          <Text style={[styles.name, { color: text }]}>{nickname}</Text>
          {!inlineDate && (
            <Text style={[styles.date, { color: text }]}>{`发布于 ${DateTimeFormatter()}`}</Text>
          )}
        </View>
        <Text style={[styles.app, { color: text }]}>
          {inlineDate ? `${DateFormatter()}·Nomra` : '记录于Nomra'}
        </Text>
      </View>
    </View>
  )
}

interface RowsProps {
  wall: WallLayout<Covers>
  orientation: WallOrientation
}

/** The beginning of a high wall is there at once. */
function Rows({ wall, orientation }: RowsProps) {
  const styles = useStyles()
  const { rows, width, height } = wall
  const drawn = useDeferredValue(rows, rows.slice(0, FIRST_ROWS))
  useComing(drawn !== rows && rows.length > FIRST_ROWS)
  // Covers beside each other need two columns to be moved apart.
  const shifted = orientation === 'vertical' && (rows[0]?.length ?? 0) > 1
  const addressOf = (work: Covers) =>
    width > SMALL_WIDTH ? getImageUrl(work) : getItemThumbImage(work)
  return drawn.map((row, index) => (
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
        if (isBare && orientation === 'horizontal') return null
        if (!work) return <View key={place} style={box} />
        // A work without a cover keeps its place in the row; a work can stand here twice.
        return (
          <CardCover key={place} uri={isBare ? '' : addressOf(work)} style={[styles.cover, box]} />
        )
      })}
    </View>
  ))
}

const FADE = Number(scale(10))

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
  cover: { flexShrink: 0, borderRadius: Number(scale(4)) },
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
    paddingTop: Number(scale(20)),
  },
  lowFooter: { paddingVertical: Number(scale(15)) },
  signature: { flexShrink: 1 },
  name: { ...fonts.title },
  date: { ...fonts.subtitle },
  app: { ...fonts.title, flexShrink: 0 },
}))
