import { fitted as fittedSize, type Size } from '@/kit/zoom/zoom'
import type { TextBlock } from '@/types/recognition'

interface Box extends Size {
  left: number
  top: number
}

/** Where a picture lies that is as large as its frame allows, in the middle of that. */
export function fitted(picture: Size, frame: Size): Box {
  const { width, height } = fittedSize(picture, frame)
  return { left: (frame.width - width) / 2, top: (frame.height - height) / 2, width, height }
}

/** The places of the blocks over their picture, which is drawn in such a box. */
export function boxesOf(blocks: readonly TextBlock[], picture: Size, drawn: Box): Box[] {
  const scale = drawn.width / picture.width
  // Some photos are read lying on their side.
  const isTurned = blocks.some(({ location }) => location.width * scale > drawn.width + 1)
  return blocks.map(({ location: { left, top, width, height } }) =>
    isTurned
      ? {
          left: drawn.left + top * scale,
          top: drawn.top + drawn.height - (left + width) * scale,
          width: height * scale,
          height: width * scale,
        }
      : {
          left: drawn.left + left * scale,
          top: drawn.top + top * scale,
          width: width * scale,
          height: height * scale,
        },
  )
}

/** The free height between lines that follow one another closest. */
export function lineGap(boxes: readonly Box[]): number {
  const gaps = boxes
    .slice(1)
    .map(({ top }, i) => top - (boxes[i]?.top ?? 0) - (boxes[i]?.height ?? 0))
  const free = gaps.filter((gap) => gap > 0)
  return free.length > 0 ? Math.min(...free) : 0
}

/** The words of the picked blocks, in reading order; blanks between lines are already in them. */
export const textOfPicked = (blocks: readonly TextBlock[], picked: ReadonlySet<number>): string =>
  blocks.map(({ words }, index) => (picked.has(index) ? words : '')).join('')
