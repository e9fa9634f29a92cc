/*
 * Draws the reading bookmark from views, a gradient and an SVG tail, at the place and size that
 * the given layout dictates. The shadow comes first and lies at the back, then the body with its
 * silk, highlight, stitches and number or dot, and last the tail. The font size is settled before
 * drawing from the ribbon's width and the number of digits. No state is kept, so a new layout or
 * step simply draws it anew.
 */
import { View } from 'react-native'
import { Path, Svg } from 'react-native-svg'
import { Gradient } from '@/kit/Gradient'
import { Text } from '@/kit/Text'
import { scale } from '@/theme/scale'
import { createStyles, useTheme } from '@/theme/styles'
import type { SpineRibbonLayout } from './spine-ribbon'

interface Props {
  ribbon: SpineRibbonLayout
  /** How far the book has been read. */
  step: number
}

/** The tail hides the seam to the body. */
const OVERLAP = 0.5
/**
 * The shadow is positioned absolutely, so it takes no room and the body still starts at the top of
 * the ribbon.
 */
const SHADOW_DROP = scale(1.5)
/**
 * Being translucent, it would show a darker band wherever two pieces overlap. The shadow's tail
 * therefore has the bare notch height, without the overlap that the opaque tail gets.
 */
const SHADOW = 'rgba(0, 0, 0, 0.22)'

/** A bookmark that hangs over the top of a book, with the page on it. */
export function SpineBookmarkRibbon({ ribbon, step }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const { width, height, bodyHeight, notchHeight, lip, left, showStitch, showText } = ribbon
  const { fontSize, inset } = fitNumber(ribbon, String(step))
  // Shadow and body share these corners; with different ones the shadow would not follow the
  // outline.
  const radius = scale(showStitch ? 2 : 1.5)
  const corners = { borderTopLeftRadius: radius, borderTopRightRadius: radius }
  // The extra height is taken back by the negative margin below, so the tail still ends at body
  // plus notch.
  const tail = (color: string, testID?: string) => (
    <Tail width={width} height={notchHeight + OVERLAP} color={color} testID={testID} />
  )
  // The negative top lifts the ribbon above its parent by the lip, so a parent that clips would
  // cut it off. Touches pass through to what lies beneath.
  return (
    <View
      style={[styles.ribbon, { width, height, left, top: -lip }]}
      pointerEvents="none"
      aria-hidden
      testID="book-spine-ribbon"
    >
      <View style={[styles.shadow, { width }]}>
        <View style={[corners, { height: bodyHeight, backgroundColor: SHADOW }]} />
        <Tail width={width} height={notchHeight} color={SHADOW} />
      </View>
      <View
        style={[styles.body, corners, { width, height: bodyHeight, paddingTop: lip / 2 }]}
        testID="book-spine-ribbon-body"
      >
        <Gradient
          colors={[colors.bookmarkTop, colors.bookmarkBottom]}
          towards="bottom"
          style={styles.silk}
        />
        <View style={styles.highlight} />
        {showStitch && (
          <>
            <Stitches ribbon={ribbon} side="left" />
            <Stitches ribbon={ribbon} side="right" />
          </>
        )}
        {showText ? (
          <Text
            style={[
              styles.number,
              { width, fontSize, lineHeight: fontSize * 1.15, paddingHorizontal: inset },
            ]}
            numberOfLines={1}
            adjustsFontSizeToFit
            minimumFontScale={0.45}
            testID="book-spine-ribbon-text"
          >
            {step}
          </Text>
        ) : (
          <View
            style={[styles.dot, { width: ribbon.dotSize, height: ribbon.dotSize }]}
            testID="book-spine-ribbon-dot"
          />
        )}
      </View>
      <View style={{ marginTop: -OVERLAP }}>
        {tail(colors.bookmarkBottom, 'book-spine-ribbon-tail')}
      </View>
    </View>
  )
}

/** Long numbers are set smaller. */
function fitNumber({ width, fontSize, showStitch, stitchInset }: SpineRibbonLayout, text: string) {
  // Stitches narrow the room on both sides, so their inset counts only when they are drawn.
  const inset = scale(1) + (showStitch ? stitchInset : 0)
  // Kept at 1 or more, so a very narrow ribbon never yields a negative font size.
  const room = Math.max(1, width - 2 * inset)
  // With scale 1, a ribbon 16 wide without stitches has room for 14. Three digits give 14 / 2.04,
  // about 6.9; five give 4.1, which is raised to 4.6. One or two digits both divide by 1.5. The
  // layout's own font size stays the upper limit, and the text may still shrink itself to fit.
  return {
    inset,
    fontSize: Math.min(fontSize, Math.max(scale(4.6), room / Math.max(1.5, 0.68 * text.length))),
  }
}

/** A swallow-tail: its notch reaches up to the body. */
function Tail({
  width,
  height,
  color,
  testID,
}: {
  width: number
  height: number
  color: string
  testID?: string
}) {
  // For 12 by 5 the path runs (0,0), (12,0), (12,5), (6,0), (0,5): two triangles that meet in the
  // middle of the upper edge.
  return (
    <Svg width={width} height={height} testID={testID}>
      <Path d={`M0 0H${width}V${height}L${width / 2} 0L0 ${height}Z`} fill={color} />
    </Svg>
  )
}

/**
 * The column is stretched between fixed distances from top and bottom, and its stitches spread
 * evenly over it. The layout thus sets their number, while the gaps follow from the body's height.
 */
function Stitches({ ribbon, side }: { ribbon: SpineRibbonLayout; side: 'left' | 'right' }) {
  const styles = useStyles()
  return (
    <View
      style={[styles.stitches, { [side]: ribbon.stitchInset }]}
      testID={`book-spine-ribbon-stitch-${side}`}
    >
      {Array.from({ length: ribbon.stitchCount }, (_, i) => (
        <View key={i} style={styles.stitch} />
      ))}
    </View>
  )
}

/**
 * Holds what depends on the theme or on nothing; measures that come from the ribbon are set
 * inline.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  ribbon: { position: 'absolute' },
  shadow: { position: 'absolute', top: SHADOW_DROP },
  body: {
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
    // The silk may end within its last line, through which the book would shine.
    backgroundColor: colors.bookmarkBottom,
  },
  silk: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 },
  highlight: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    height: scale(1),
    backgroundColor: 'rgba(255, 255, 255, 0.28)',
  },
  stitches: {
    position: 'absolute',
    top: scale(2.5),
    bottom: scale(1),
    justifyContent: 'space-between',
  },
  stitch: {
    width: scale(0.75),
    height: scale(2),
    borderRadius: 0.5,
    backgroundColor: 'rgba(72, 12, 6, 0.34)',
  },
  number: {
    ...fonts.faceBold,
    color: '#fff',
    textAlign: 'center',
    // Its line would cut off the heads of small figures.
    overflow: 'visible',
    fontVariant: ['tabular-nums'],
    textShadowColor: 'rgba(60, 10, 5, 0.35)',
    textShadowOffset: { width: 0, height: 0.5 },
    textShadowRadius: 1,
  },
  dot: { borderRadius: 2, backgroundColor: '#fff' },
}))
