/*
 * Draws one row of a period's list: cover, title, a middle part that depends on the kind of row,
 * and a foot with the type's icon and the time. A row is an airing, a note or a step of progress;
 * airings have a component of their own, and the other two share one that tells them apart by
 * isNote and then by status. A press closes the dialog around the row and then navigates: to the
 * work, or from a note's body to that note.
 */
import { View } from 'react-native'
import { COMMON } from '@/constants/common'
import { useText } from '@/i18n/i18n'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { useCloseDialog } from '@/kit/overlays/Dialog'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import { DateFormatter } from '@/utils/dates'
import { getFeedThumbImage, getItemThumbImage } from '@/utils/images'
import { getIconByMode } from '@/utils/item-types'
import { navigation } from '@/utils/navigation'
import { passText } from '@/utils/rounds'
import { excerpt } from '@/utils/text'
import { type Airing, isAiring, isNote, type PeriodRow, passOf } from '@/views/calendar/period'
import { ItemTag } from '@/views/ItemTag'

/** One thing that happened: a point of a work's progress, or a note about it. */
export function PeriodEntry({ row }: { row: PeriodRow }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const close = useCloseDialog()
  // A note carries its work in itemInfo, while an airing or a step is itself the work. From here
  // on id, title, type and cover are read from this one variable, but time and body still come
  // from the row.
  const work = isNote(row) ? row.itemInfo : row
  // A first pass gets no tag: 1 leaves the cover bare, 2 and above put passText over its corner.
  const pass = passOf(row)
  const openWork = () => {
    close()
    navigation.navigate('UserItem', { item: work.id })
  }
  return (
    <View style={styles.row} testID="period-entry">
      <Press onPress={openWork} accessibilityLabel={work.title} testID="period-cover">
        <Image source={{ uri: getItemThumbImage(work) }} style={styles.cover} />
        {pass > 1 && <ItemTag title={passText(pass)} style={styles.pass} />}
      </Press>
      <View style={styles.lines}>
        <Press onPress={openWork} hitSlop={TITLE_SLOP} testID="period-title">
          <Text style={styles.title} numberOfLines={1}>
            {work.title}
          </Text>
        </Press>
        {isAiring(row) ? <Episodes airing={row} onPress={openWork} /> : <Body row={row} />}
        <View style={styles.foot}>
          <Icon name={getIconByMode(work.type)} size={14} color={colors.quietText} />
          <Text style={styles.time}>
            {DateFormatter(row.ts, isAiring(row) ? 'YYYY-MM-DD' : 'YYYY-MM-DD HH:mm')}
          </Text>
        </View>
      </View>
    </View>
  )
}

function Episodes({ airing, onPress }: { airing: Airing; onPress: () => void }) {
  const styles = useStyles()
  const t = useText()
  // An airing can span several episodes: from 3 to 3 takes the single text, from 3 to 5 the range,
  // and both texts are given both numbers.
  const { from, to, released } = airing.chaseDay
  const episodes = t(from === to ? 'chase_episode_single' : 'chase_episode_range', { from, to })
  return (
    <Press onPress={onPress} testID="period-airing">
      <Text style={styles.text}>
        {episodes} · {t(released ? 'calendar_chase_released' : 'calendar_chase_scheduled')}
      </Text>
    </Press>
  )
}

function Body({ row }: { row: Exclude<PeriodRow, Airing> }) {
  const styles = useStyles()
  const close = useCloseDialog()
  // Steps return inside this branch, so everything below it may treat the row as a note.
  if (!isNote(row)) {
    if (row.status === COMMON.NORMAL) return <Text style={styles.text}>{row.desc.trim()}</Text>
    // Only NORMAL and GIVEUP are told apart; a step with any other status is shown with the
    // archived badge.
    const givenUp = row.status === COMMON.GIVEUP
    return (
      <View style={[styles.status, givenUp ? styles.givenUp : styles.archived]}>
        <Text style={styles.statusText}>{givenUp ? '已弃' : '归档'}</Text>
      </View>
    )
  }
  const openNote = () => {
    close()
    navigation.navigate('Feed', { feed: { id: row.id } })
  }
  // The excerpt can be empty, as for a note of photos alone. The text is then left out altogether,
  // since an empty one would still take up the gap below the photos.
  const content = excerpt(row.content)
  return (
    <Press style={styles.note} onPress={openNote} testID="period-note">
      {row.inlineImages.length > 0 && (
        <View style={styles.photos}>
          {row.inlineImages.map((uri, place) => (
            <Image key={place} source={{ uri: getFeedThumbImage(uri) }} style={styles.photo} />
          ))}
        </View>
      )}
      {content !== '' && (
        <Text style={styles.text} numberOfLines={5}>
          {content}
        </Text>
      )}
    </Press>
  )
}

const TITLE_SLOP = { top: 12, bottom: 12 }

/**
 * The text's line height is one and a half times its font size, so a size of 12 gives 18. The
 * automatic top margin of the foot pushes it to the lower edge of the column, level with the
 * bottom of the cover when the text is short.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  row: { flexDirection: 'row', gap: 12 },
  cover: { width: 54, height: 77, borderRadius: 4 },
  pass: { position: 'absolute', left: 2, top: 2 },
  lines: { flex: 1, gap: 6 },
  title: { ...fonts.h4, ...fonts.faceMedium },
  text: { ...fonts.subtitle, lineHeight: 1.5 * Number(fonts.subtitle.fontSize) },
  status: { alignSelf: 'flex-start', paddingHorizontal: 6, paddingVertical: 2, borderRadius: 4 },
  givenUp: { backgroundColor: colors.danger },
  archived: { backgroundColor: '#D48806' },
  statusText: { ...fonts.body, color: '#fff' },
  note: { gap: 6 },
  photos: { flexDirection: 'row', gap: 4 },
  photo: { width: 72, height: 72, borderRadius: 4 },
  foot: { flexDirection: 'row', alignItems: 'center', gap: 4, marginTop: 'auto' },
  time: { ...fonts.body, color: colors.quietText },
}))
