import { POSTER_FACES } from '@/platform/font-family'

/** For quotations and numerals in serif. */
export const QUOTE_SERIF = POSTER_FACES.quote
export const SONGTI = POSTER_FACES.songti
export const SONGTI_BOLD = POSTER_FACES.songtiBold
export const KAITI = POSTER_FACES.kaiti
