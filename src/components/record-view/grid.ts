import { COMMON } from '@/constants/common'
import { scale } from '@/theme/scale'

const THREE_COLUMNS = 2
const TABLET_FACTOR = 1.8

/** How many covers stand in a line, and their size in points. */
export function gridOf(viewMode: number = THREE_COLUMNS) {
  const factor = (viewMode === THREE_COLUMNS ? 1.3 : 1) * (COMMON.isPad ? TABLET_FACTOR : 1)
  return {
    columns: viewMode + 1,
    width: scale(100) * factor,
    height: scale(142) * factor,
  }
}
