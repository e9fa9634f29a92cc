/*
 * Shows the posters drawn earlier in one of three states: a spinner while the list is undefined, a
 * message when it has no entries, and otherwise a wrapping grid of thumbnails. StoredPicture reads
 * a thumbnail once it comes into view, and a press hands the whole DrawnPoster to onOpen. The
 * component keeps no state of its own, so what opening a poster means is up to the parent.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { smallPoster } from '@/services/image-service/poster-files'
import type { DrawnPoster } from '@/services/image-service/posters'
import { createStyles, useTheme } from '@/theme/styles'
import { DateFormatter } from '@/utils/dates'
import { CARD_MARGIN } from '../Preview'
import { StoredPicture } from './StoredPicture'

interface HistoryProps {
  /** Undefined until they are read. */
  posters?: readonly DrawnPoster[]
  onOpen: (poster: DrawnPoster) => void
}

/** The posters that were drawn so far. */
export function History({ posters, onOpen }: HistoryProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // Undefined and an empty list must stay apart: treated alike, the empty message would flash up
  // while the posters are still being read.
  if (!posters) {
    return (
      <View style={styles.box}>
        <Spinner size="large" />
      </View>
    )
  }
  if (posters.length === 0) {
    return (
      <View style={styles.box} testID="ai-empty">
        <Icon name="creation-outline" size={56} color={colors.inactiveColor} />
        <Text style={styles.title}>{t('share_calendar_ai_empty_title')}</Text>
        <Text style={styles.description}>{t('share_calendar_ai_empty_desc')}</Text>
      </View>
    )
  }
  // StoredPicture calls find from its mount effect alone, so the uri as key is what makes another
  // poster load its own picture.
  return (
    <View style={styles.history} testID="ai-history">
      <Text style={styles.heading}>{t('share_calendar_ai_history_title')}</Text>
      <View style={styles.posters}>
        {posters.map((poster) => (
          <Press
            key={poster.uri}
            style={styles.poster}
            onPress={() => onOpen(poster)}
            accessibilityLabel={DateFormatter(poster.createdAt, 'YYYY-MM-DD HH:mm')}
            testID="ai-poster"
          >
            <StoredPicture lazy find={() => smallPoster(poster.uri)} style={styles.picture} />
          </Press>
        ))}
      </View>
    </View>
  )
}

/**
 * Four posters fit in a row: 4 × 22.5% is 90%, and the other 10% has to hold three gaps of 8,
 * which works from a width of 240 up.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  box: { alignItems: 'center', justifyContent: 'center', gap: 12, padding: 24 },
  title: { ...fonts.h4, fontWeight: '600', textAlign: 'center' },
  description: { ...fonts.subtitle, color: colors.quietText, textAlign: 'center' },
  history: { flexGrow: 1, alignSelf: 'stretch', gap: 12, paddingHorizontal: CARD_MARGIN },
  heading: { ...fonts.h4, fontWeight: '600' },
  posters: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  poster: { width: '22.5%' },
  picture: {
    width: '100%',
    aspectRatio: 2 / 3,
    borderRadius: 8,
    backgroundColor: colors.entryLine,
    overflow: 'hidden',
  },
}))
