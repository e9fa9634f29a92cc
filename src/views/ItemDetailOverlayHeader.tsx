/*
 * Lays out the top of a work's preview from the work itself and, where there is one, its catalogue
 * detail. The texts are worked out first, and empty ones are left out of the layout. Genres take
 * the place of the line with publisher and year, which appears only when there are no genres.
 * Whether buttons are drawn hangs on a single value, which also sets the space below; pressing one
 * hands its status to the caller, and nothing is stored here.
 */
import { StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Image } from '@/kit/Image'
import { Icon, type IconName } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { Stage } from '@/types/item'
import type { CatalogueDetail, PreviewWork } from '@/types/search'
import { formatAuthor } from '@/utils/text'
import { extractGenres, formatSafeYear, getStatusLabel, typeKeyOf } from '@/works/work-text'

/**
 * With eleven authors, the first ten are shown, followed by 等.
 */
const AUTHORS = 10
const GENRES = 3

/**
 * The buttons appear in this order. Each status also serves as the React key and as the end of the
 * testID, so it must occur only once.
 */
const STATUSES: readonly { status: Stage; icon: IconName }[] = [
  { status: 'todo', icon: 'bookmark-outline' },
  { status: 'doing', icon: 'clock-outline' },
  { status: 'done', icon: 'check' },
]

interface Props {
  /**
   * A work marked showOnly gets no buttons, even when onOpen is given.
   */
  item: PreviewWork & { showOnly?: boolean }
  /** The cover's address. */
  image: string
  /**
   * Only the genres are drawn from this; null, the default, leaves them to the work's own data.
   */
  detailResult?: CatalogueDetail | null
  /** Takes the work into the record with this status; without it there are no buttons. */
  onOpen?: (status: Stage) => void
}

/** The head of a preview: the cover, who made the work, and the buttons that add it. */
export function ItemDetailOverlayHeader({ item, image, detailResult = null, onOpen }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // Works of the sound type get a cover of 88 by 88, all others an upright one of 84 by 120. The
  // image fills that box and is clipped to its rounded corners.
  const square = typeKeyOf(item.type) === 'sound'
  const authors = formatAuthor(item.author, AUTHORS)
  // The genre text itself is the key in the list below, so the genres need to differ from one
  // another.
  const genres = extractGenres(item, detailResult, GENRES)
  // The publisher goes in as a list of one because formatAuthor trims what it builds from a list
  // but returns a bare string untouched.
  const makers = item.publisher ? formatAuthor([item.publisher]) : ''
  // Empty parts are dropped before joining, so a publisher without a year stands alone, with no
  // dot after it. If both are empty, the line isn't drawn at all.
  const meta = [makers, formatSafeYear(item.pubdate)].filter(Boolean).join(' · ')
  // Both reasons for having no buttons meet here, so the layout below tests choose alone and can't
  // show a button without a handler.
  const choose = item.showOnly ? undefined : onOpen

  // Later styles win in React Native, so headAlone must follow head to lower the bottom padding
  // from 14 to 12; a false entry is ignored.
  return (
    <View style={[styles.head, !choose && styles.headAlone]}>
      <View style={styles.row}>
        <View style={[styles.cover, square ? styles.square : styles.upright]}>
          <Image source={{ uri: image }} style={StyleSheet.absoluteFill} />
        </View>
        <View style={styles.texts}>
          <Text
            style={styles.title}
            numberOfLines={2}
            accessibilityRole="header"
            testID="preview-title"
          >
            {item.title}
          </Text>
          {authors !== '' && (
            <Text style={styles.quiet} numberOfLines={1} testID="preview-authors">
              {authors}
            </Text>
          )}
          {genres.length > 0 ? (
            <View style={styles.genres}>
              {genres.map((genre) => (
                <Text key={genre} style={styles.genre} numberOfLines={1}>
                  {genre}
                </Text>
              ))}
            </View>
          ) : (
            meta !== '' && (
              <Text style={styles.quiet} numberOfLines={1} testID="preview-meta">
                {meta}
              </Text>
            )
          )}
        </View>
      </View>
      {choose && (
        <View style={styles.statuses}>
          {STATUSES.map(({ status, icon }) => (
            <Press
              key={status}
              style={styles.status}
              onPress={() => choose(status)}
              accessibilityLabel={getStatusLabel(item.type, status, t)}
              testID={`preview-${status}`}
            >
              <Icon name={icon} size={16} color={colors.brandText} />
              <Text
                style={styles.statusText}
                numberOfLines={1}
                adjustsFontSizeToFit
                minimumFontScale={0.85}
              >
                {getStatusLabel(item.type, status, t)}
              </Text>
            </Press>
          ))}
        </View>
      )}
    </View>
  )
}

/**
 * The title's line height follows the theme's font size, rounded to a whole number: a size of 20
 * gives 25.6 and so 26. The texts take the width that the cover leaves, and the status buttons
 * share their row equally through flex: 1. Their labels may shrink to 0.85 of their size to stay
 * on one line.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  head: { gap: 14, paddingHorizontal: 16, paddingBottom: 14 },
  headAlone: { paddingBottom: 12 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  cover: {
    overflow: 'hidden',
    borderRadius: 10,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.entryLine,
  },
  upright: { width: 84, height: 120 },
  square: { width: 88, height: 88 },
  texts: { flex: 1, gap: 6 },
  title: {
    ...fonts.h4,
    fontWeight: '700',
    lineHeight: Math.round((fonts.h4.fontSize ?? 0) * 1.28),
  },
  quiet: { ...fonts.subtitle, color: colors.quietText },
  genres: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  genre: {
    ...fonts.body,
    maxWidth: '100%',
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: 8,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.inactiveColor,
    color: colors.quietText,
  },
  statuses: { flexDirection: 'row', gap: 8 },
  status: {
    flex: 1,
    minHeight: 52,
    // English labels need the whole width.
    alignItems: 'center',
    justifyContent: 'center',
    gap: 3,
    paddingHorizontal: 4,
    borderRadius: 14,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.inactiveColor,
    backgroundColor: colors.entryInner,
  },
  statusText: { ...fonts.body, maxWidth: '100%', fontWeight: '600' },
}))
