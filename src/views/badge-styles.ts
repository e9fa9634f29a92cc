import { createStyles } from '@/theme/styles'

/** The small badges beside a work's title. */
export const useBadgeStyles = createStyles(({ colors, fonts }) => ({
  badge: {
    minHeight: 16,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 1,
    paddingHorizontal: 4,
    borderRadius: 4,
    borderWidth: 1,
    borderColor: colors.brandText,
  },
  filled: { backgroundColor: colors.entryInner },
  text: {
    ...fonts.content,
    // A broken line height sets the text above the middle.
    lineHeight: Math.ceil(Number(fonts.content.lineHeight)),
    color: colors.brandText,
  },
}))
