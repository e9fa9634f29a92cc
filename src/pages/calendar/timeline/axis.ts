import type { ViewStyle } from 'react-native'

/** The line that joins the entries and the dot of each. */
export function createTimelineAxisStyles(scale: (length: number) => number) {
  const size = Math.max(7, scale(11))
  // An odd width has the line in its middle.
  const diameter = size % 2 === 0 ? size + 1 : size
  return {
    axis: {
      position: 'absolute',
      left: scale(23),
      top: 0,
      bottom: 0,
      width: diameter,
      alignItems: 'center',
    },
    rail: { width: 1, height: '100%' },
    dot: {
      position: 'absolute',
      top: scale(13),
      width: diameter,
      height: diameter,
      borderRadius: diameter / 2,
      borderWidth: Math.max(1, scale(2)),
    },
  } satisfies Record<string, ViewStyle>
}
