/*
 * Draws one search result as a row: cover, title, authors, a source line and a mark at the right
 * end. Whether the hit is the user's own decides the mark, a word for an own work and a plus for
 * one from a catalogue. What a press does is left to the parent.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { SearchHit } from '@/types/search'
import { getItemThumbImage } from '@/utils/images'
import { getOrigin } from '@/utils/origins'

interface Props {
  hit: SearchHit
  onPress: () => void
  /** Before any press, and when the keyboard comes to it. */
  onTouch: () => void
}

/** A work that was found: in the user's own record, or in a catalogue. */
export function SearchHitRow({ hit, onPress, onTouch }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // SearchScreen applies the same test to choose what a press opens, so the two have to change
  // together.
  const own = hit.origin === 'local'
  // At most three names are shown, so a fourth is dropped. A missing list counts as empty and
  // gives "", which leaves out the line.
  const authors = (hit.author ?? []).slice(0, 3).join('，')
  // Trimmed so that a publisher of mere spaces counts as none. "Press" puts "Press / " before the
  // origin; without a publisher the line begins with the origin's label.
  const publisher = hit.publisher?.trim()
  return (
    <Press
      style={styles.row}
      onPress={onPress}
      onPressIn={onTouch}
      onFocus={onTouch}
      testID={own ? 'search-own' : 'search-hit'}
    >
      <Image
        source={{ uri: getItemThumbImage(hit), id: String(hit.id) }}
        style={styles.cover}
        transition={0}
      />
      <View style={styles.texts}>
        <Text style={styles.title} numberOfLines={1}>
          {hit.title}
        </Text>
        {authors !== '' && (
          <Text style={styles.authors} numberOfLines={1}>
            {authors}
          </Text>
        )}
        <Text style={styles.source} numberOfLines={1}>
          {publisher && `${publisher} / `}
          {t('search_origin')}:{getOrigin(hit.origin)}
        </Text>
      </View>
      <View style={styles.end}>
        {own ? (
          <Text style={styles.check}>{t('search_check')}</Text>
        ) : (
          <Icon name="plus" size={22} color={colors.quietText} />
        )}
      </View>
    </Press>
  )
}

/**
 * 52 × 1.4 = 72.8. The text column has it as its least height, so the title keeps to the cover's
 * top and the source to its bottom even when the authors are left out.
 */
const COVER_HEIGHT = 72.8

const useStyles = createStyles(({ colors, fonts }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingLeft: 16,
    paddingVertical: 8,
  },
  cover: { width: 52, height: COVER_HEIGHT, borderRadius: 6 },
  texts: { flex: 1, minHeight: COVER_HEIGHT, justifyContent: 'space-between', paddingVertical: 4 },
  title: { ...fonts.h4, fontWeight: '600' },
  authors: { ...fonts.subtitle },
  source: { ...fonts.body, color: colors.quietText },
  end: { width: 60, alignItems: 'center' },
  check: { ...fonts.subtitle, color: colors.brandText },
}))
