/*
 * Turns a section's title into a single header text, with the part after the underscore first and
 * the part before it smaller behind a slash.
 */
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'

/** "2024_三月" shows the month large and its year beside it. */
export function SectionHeader({ title }: { title: string }) {
  const styles = useStyles()
  // Without an underscore `second` is undefined and the whole title is shown large.
  const [first, second] = title.split('_')
  return (
    <Text style={styles.title} accessibilityRole="header" testID="section-header">
      {second || first}
      {second && <Text style={styles.year}>{` / ${first} `}</Text>}
    </Text>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  title: { ...fonts.h3, fontWeight: '600', paddingTop: 11, paddingBottom: 5 },
  year: { ...fonts.subtitle, fontWeight: '400' },
}))
