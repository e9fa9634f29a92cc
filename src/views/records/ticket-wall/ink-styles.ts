import { createStyles } from '@/theme/styles'

/** How tickets are printed. */
export const useInkStyles = createStyles(({ fonts }) => ({
  title: {
    ...fonts.content,
    ...fonts.faceBold,
    lineHeight: Math.round(fonts.content.fontSize * 1.35),
  },
  // Room for the tails of letters, which a line of the font's own height cuts off.
  small: {
    ...fonts.label,
    lineHeight: Math.round(fonts.label.fontSize * 1.35),
    fontVariant: ['tabular-nums'],
  },
}))
