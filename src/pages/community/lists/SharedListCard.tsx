/*
 * Draws one row for a shared list and opens the list when pressed. The upper line tells who can
 * see it or how many take part; the lower one shows the progress as a bar and as a count. Progress
 * may be unknown, and the card then keeps its layout with an empty bar and dashes. Cover and
 * description are optional too.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import { getRankThumbImage } from '@/utils/images'
import { navigation } from '@/utils/navigation'
import { ProgressBar } from '@/views/shared-lists/ProgressBar'
import type { ListRow } from './useSharedLists'

/** A shared list, and how far the user is with it. */
export function SharedListCard({ list }: { list: ListRow }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // Visibility 1 shows the private label in place of the number of members; any other value shows
  // that number. A list without a cover gets an icon on a box of the same size, so the texts of
  // all rows start at the same place.
  const { id, title, description, cover, visibility, memberCount, overall } = list
  // A fraction, not a number up to 100; it is multiplied only for screen readers. With 3 of 8 done
  // and a percent of 0.375, the count reads 3/8 and the announced value is 38.
  const percent = overall?.percent ?? 0
  // The dashes are for the eye only: aria-valuetext stays undefined without progress, so they are
  // not read out.
  const count = overall ? `${overall.done}/${overall.total}` : '—/—'
  return (
    <Press
      style={styles.card}
      onPress={() => navigation.navigate('SharedListDetail', { listId: id })}
      testID="shared-list-row"
    >
      {cover ? (
        <Image source={{ uri: getRankThumbImage(cover), id }} style={styles.cover} lazy />
      ) : (
        <View style={[styles.cover, styles.noCover]}>
          <Icon name="playlist-star" size={26} color={colors.inactiveColor} />
        </View>
      )}
      <View style={styles.texts}>
        <View style={styles.line}>
          <Text style={styles.title} numberOfLines={1}>
            {title}
          </Text>
          <Text style={styles.small}>
            {visibility === 1
              ? t('shared_list_visibility_private')
              : t('shared_list_participants', { count: memberCount })}
          </Text>
        </View>
        {description !== '' && (
          <Text style={styles.small} numberOfLines={1}>
            {description}
          </Text>
        )}
        <View style={styles.line}>
          <View
            style={styles.bar}
            role="progressbar"
            aria-label={t('shared_list_tab_progress')}
            aria-valuemin={0}
            aria-valuemax={100}
            aria-valuenow={Math.round(percent * 100)}
            aria-valuetext={overall && count}
          >
            <ProgressBar percent={percent} />
          </View>
          <Text style={[styles.small, styles.count]}>{count}</Text>
        </View>
      </View>
    </Press>
  )
}

/**
 * The minimum width of the count grows with the body font, so 14 would give 39.2. A longer count
 * still widens its column and shortens the bar of that row.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: 12,
    marginBottom: 10,
    padding: 10,
    borderRadius: 8,
    backgroundColor: colors.card,
  },
  cover: { width: 50, height: 71, borderRadius: 6 },
  noCover: {
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.entryInner,
  },
  texts: { flex: 1, gap: 6 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  bar: { flex: 1 },
  // The bars of all lists end at one line.
  count: { minWidth: fonts.body.fontSize * 2.8, textAlign: 'right' },
  title: { ...fonts.title, flex: 1, fontWeight: '600' },
  small: { ...fonts.body, color: colors.quietText },
}))
