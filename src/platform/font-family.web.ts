import { cssFamily } from './css-family'

/** Stands for the list of fonts that the systems have. */
export const PLATFORM_FAMILY = 'System'

/** Browsers draw what a font lacks, or a family that is gone, in the next one of the list. */
export const styleFamily = (family: string): string => `${cssFamily(family)},${PLATFORM_FAMILY}`

// The plain "serif" draws Chinese without serifs on an English page.
const SONGTI = '"Songti SC","Noto Serif CJK SC","Noto Serif SC",SimSun,serif'

export const POSTER_FACES = {
  quote: SONGTI,
  songti: SONGTI,
  songtiBold: `"STSongti-SC-Bold",${SONGTI}`,
  kaiti: `"Kaiti SC",STKaiti,KaiTi,${SONGTI}`,
}
