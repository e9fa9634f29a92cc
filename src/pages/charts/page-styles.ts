import { createStyles } from '@/theme/styles'

/** What the pages of a year and of a month have in common. */
export const usePageStyles = createStyles(({ fonts }) => ({
  content: { gap: 16, paddingTop: 4 },
  // Large fonts take a second line.
  panelHeader: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    columnGap: 8,
  },
  panelTitle: { ...fonts.title, fontWeight: '600' },
  panelNote: { ...fonts.body, fontVariant: ['tabular-nums'] },
}))
