import type { FontFace, Fonts } from '@/theme/fonts'
import { createStyles, type Named } from '@/theme/styles'
import { inPoints } from './units'

/** The theme's other fonts have sizes, which are in points already. */
interface CardTheme {
  fonts: Pick<Fonts, FontFace>
}

/**
 * `createStyles` for what stands on the grid of the cards: all lengths are in its units. The rest of
 * the app is laid out in points.
 */
export const createCardStyles = <T extends Named<T>>(
  build: (theme: CardTheme) => T & Named<unknown>,
) => createStyles<T>((theme) => inPoints(build(theme)))
