/*
 * Draws a row with a service's picture on the left and a title above a description beside it. The
 * caller passes text keys rather than finished words, and both are translated here on each
 * drawing.
 */
import { View } from 'react-native'
import { type TextKey, useText } from '@/i18n/i18n'
import type { Service } from '@/importers/due'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { PlatformIcon } from './PlatformIcon'

interface Props {
  service: Service
  title: TextKey
  description: TextKey
}

/** Says at the top of a page which service it is about, and what to fetch from there. */
export function PlatformHero({ service, title, description }: Props) {
  const styles = useStyles()
  const t = useText()
  return (
    <View style={styles.hero}>
      <PlatformIcon service={service} size={44} />
      <View style={styles.texts}>
        <Text style={styles.title}>{t(title)}</Text>
        <Text style={styles.description}>{t(description)}</Text>
      </View>
    </View>
  )
}

/**
 * The texts take the width that the icon leaves, so a long description wraps inside the row.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  hero: { flexDirection: 'row', gap: 12 },
  texts: { flex: 1, gap: 4 },
  title: { ...fonts.title, fontWeight: 'bold' },
  description: { ...fonts.subtitle, color: colors.quietText },
}))
