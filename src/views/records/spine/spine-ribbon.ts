import { scale } from '@/theme/scale'
import type { TimeInfoRound } from '@/types/record'
import { clamp } from '@/utils/numbers'
import { stageOf } from '@/utils/rounds'

/** A bookmark ribbon that hangs from the top of a spine; all lengths in points. */
export interface SpineRibbonLayout {
  width: number
  /** With its tail. */
  height: number
  bodyHeight: number
  notchHeight: number
  /** How far it reaches above the spine. */
  lip: number
  left: number
  fontSize: number
  /** Stands for the number where that has no room. */
  dotSize: number
  showText: boolean
  showStitch: boolean
  /** On each side. */
  stitchCount: number
  stitchInset: number
}

interface BookInHand {
  status?: number
  shua?: number
  timeInfo?: readonly (TimeInfoRound | null)[]
}

/** How far a book has been read; null unless it is being read and its length is known. */
export function getSpineBookmarkProgress({ status, shua, timeInfo }: BookInHand) {
  const round = timeInfo?.[0]
  if (status || shua || !round || round.infinity) return null
  if (stageOf(round) !== 'doing') return null
  const steps = Array.isArray(round.stepInfo) ? round.stepInfo : []
  const step = Number(steps.at(-1)?.step)
  const total = Number(round.total)
  const isCount = (n: number) => Number.isFinite(n) && n > 0
  return isCount(step) && isCount(total) ? { step, total } : null
}

export function getSpineBookmarkRibbon(spineWidth: number, spineHeight: number): SpineRibbonLayout {
  const free = Math.max(0, spineWidth - 2 * scale(1.5))
  // An even width gives the tail two equal halves.
  const width = Math.max(
    Math.min(spineWidth, scale(8)),
    2 * Math.floor(Math.min(scale(18), free) / 2),
  )
  const most = Math.max(1, 0.45 * spineHeight)
  const least = Math.min(most, scale(14))
  const height = clamp(1.6 * width, least, clamp(0.28 * spineHeight, least, most))
  const notchHeight = Math.min(
    0.45 * height,
    Math.max(scale(3), Math.min(0.28 * height, 0.34 * width)),
  )
  const bodyHeight = Math.max(1, height - notchHeight)
  const showStitch = width >= scale(18)
  const stitchInset = scale(1.25)
  const textInset = scale(1) + (showStitch ? stitchInset : 0)
  return {
    width,
    height,
    bodyHeight,
    notchHeight,
    lip: scale(1.5),
    left: (spineWidth - width) / 2,
    fontSize: Math.min(scale(8), Math.max(scale(5.5), Math.max(1, width - 2 * textInset) / 1.65)),
    dotSize: Math.max(scale(2.5), Math.min(scale(3), 0.24 * width)),
    showText: width >= scale(14),
    showStitch,
    stitchCount: showStitch ? Math.max(3, Math.floor((bodyHeight - scale(4)) / scale(4.2))) : 0,
    stitchInset,
  }
}
