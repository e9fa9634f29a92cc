/*
 * Pairs each font scale on offer with the key of its label.
 */
import type { TextKey } from '@/i18n/i18n'

const SIZES: readonly { scale: number; text: TextKey }[] = [
  { scale: 0.8, text: 'font_smaller' },
  { scale: 0.9, text: 'font_small' },
  { scale: 1, text: 'font_middle' },
  { scale: 1.1, text: 'font_large' },
  { scale: 1.2, text: 'font_larger' },
]

export const FONT_SCALES: readonly number[] = SIZES.map(({ scale }) => scale)

/**
 * The match is exact: 1.1 gives `font_large`, while a value not in the table, such as 1.05, gives
 * `font_middle`.
 */
export const fontSizeKey = (value: number): TextKey =>
  SIZES.find(({ scale }) => scale === value)?.text ?? 'font_middle'
