/*
 * Lays out the person's page: a header and number cards that stay in place over the backdrop, and
 * below them a scrolling list of tiles and rows. What the tiles and most rows show and open comes
 * as data from `usePersonEntries`, and their taps end in `runEntry`; the drive row looks after
 * itself. The view around the numbers is measured on layout, and its width goes to both the cards
 * and the year's panel.
 */
import { useFocusEffect } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { useCallback } from 'react'
import { ScrollView, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Badge } from '@/kit/Badge'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingRow } from '@/kit/SettingRow'
import { Text } from '@/kit/Text'
import { getUserDetail } from '@/services/profile'
import { writeUserInfo } from '@/services/session'
import { userInfoAtom } from '@/state/user-info'
import { userSettingAtom } from '@/state/user-setting'
import { createStyles, useTheme } from '@/theme/styles'
import { useAppSize } from '@/theme/useAppSize'
import { WidgetPanel } from '@/views/statistics/WidgetPanel'
import { Backdrop } from './Backdrop'
import { DriveRow } from './DriveRow'
import { type Entry, runEntry, usePersonEntries } from './entries'
import { PersonHeader } from './PersonHeader'
import { StatisticBar } from './StatisticBar'
import { useAreaWidth } from './useAreaWidth'

/**
 * The measuring hook, the cards, the year and the list all take this one value, so their edges
 * stay in line when it changes.
 */
const GUTTER = 16
/** The tabs float over the end of the list, for visitors with the way to sign in above them. */
const TAB_BAR_ROOM = 88
/**
 * Added only while there is no uid. A visitor's list ends with 88 + 54 = 142 points of free room
 * and a signed-in user's with 88, each on top of the bottom inset.
 */
const SIGN_IN_ROOM = 54
/** In a lower window the year scrolls away with the list, which would have no room below it. */
const ROOM_FOR_YEAR = 700

/** Brings what others see of the user up to date at every return to the page. */
function useFreshProfile(uid: string): void {
  // A setting that is not there counts as off. The default also makes undefined and false the same
  // dependency, so a change between them does not fetch the profile again.
  const { privacy = false } = useAtomValue(userSettingAtom)
  useFocusEffect(
    useCallback(() => {
      // Visitors have no profile to fetch, and with privacy on no request is made at all.
      if (!uid || privacy) return
      // Cleared on leaving the page and whenever `uid` or `privacy` changes. A late answer for the
      // previous user is then dropped instead of being written over the present one.
      let wanted = true
      void getUserDetail(uid).then((detail) => {
        // An answer without numbers is ignored as a whole, even if it carries a name.
        if (!wanted || !detail?.statistic) return
        // Name and avatar are written together or not at all. If the nickname is empty, only the
        // numbers are passed on, so the empty name is not written.
        const { nickname, avatar, statistic } = detail
        // Another device may have changed them.
        void writeUserInfo(nickname ? { nickname, avatar, statistic } : { statistic })
      })
      return () => {
        wanted = false
      }
    }, [uid, privacy]),
  )
}

/** The person's own page: who they are, their record in numbers, and the ways to everything else. */
export function PersonCenter() {
  const styles = useStyles()
  const { top, bottom, left, right } = useSafeAreaInsets()
  const { uid, avatar } = useAtomValue(userInfoAtom)
  // The order of the groups matters here: the one at index 0 also receives the drive row, and the
  // index serves as the key.
  const { header, tiles, groups } = usePersonEntries()
  // `onLayout` sits on a view inside the padding for the insets, so the measured width leaves out
  // the room that a notch takes at the sides.
  const { width, onLayout } = useAreaWidth(GUTTER)
  useFreshProfile(uid)
  const room = TAB_BAR_ROOM + (uid ? 0 : SIGN_IN_ROOM)
  // A window of exactly 700 points keeps the year above the list; at 699 it moves to the top of
  // the list.
  const yearStays = useAppSize().height >= ROOM_FOR_YEAR
  // One element with two possible places, of which one is used at a time. When the window crosses
  // the limit, the panel is unmounted in one place and mounted afresh in the other, so state held
  // inside it would be lost.
  const year = <WidgetPanel availableWidth={width} />
  return (
    <View style={styles.page} testID="person">
      <Backdrop avatar={avatar} />
      <View style={{ flex: 1, paddingTop: top, paddingLeft: left, paddingRight: right }}>
        <PersonHeader entries={header} />
        <View style={styles.numbers} onLayout={onLayout}>
          <StatisticBar containerWidth={width} gutter={GUTTER} />
          {yearStays && <View style={styles.year}>{year}</View>}
        </View>
        <ScrollView
          bounces={false}
          contentContainerStyle={[styles.list, { paddingBottom: bottom + room }]}
        >
          {!yearStays && year}
          <View style={styles.tiles}>
            {tiles.map((entry) => (
              <Tile key={entry.id} entry={entry} />
            ))}
          </View>
          {groups.map((group, index) => (
            <SettingGroup key={index}>
              {group.map((entry) => (
                <SettingRow
                  key={entry.id}
                  icon={entry.icon}
                  title={entry.title}
                  value={entry.value === undefined ? undefined : String(entry.value)}
                  onPress={() => runEntry(entry)}
                  testID={`person-${entry.id}`}
                />
              ))}
              {index === 0 && <DriveRow />}
            </SettingGroup>
          ))}
        </ScrollView>
      </View>
    </View>
  )
}

/**
 * The badge is tested against undefined and not for truth, because an empty label is a valid badge
 * and would otherwise vanish.
 */
function Tile({ entry }: { entry: Entry }) {
  const styles = useStyles()
  const { colors } = useTheme()
  return (
    <Press style={styles.tile} onPress={() => runEntry(entry)} testID={`person-${entry.id}`}>
      <Icon name={entry.icon} size={24} />
      <Text style={styles.tileTitle} numberOfLines={1}>
        {entry.title}
      </Text>
      {entry.badge !== undefined && (
        <Badge
          size={16}
          label={entry.badge}
          backgroundColor={colors.danger}
          containerStyle={styles.tileBadge}
        />
      )}
    </Press>
  )
}

/**
 * `numbers` has no padding at its sides, which lets the cards scroll to the edge of the screen.
 * That is why `year` brings its own. The tiles share their row equally through `flex: 1`.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  page: { flex: 1, backgroundColor: colors.background },
  // The list scrolls away below this.
  numbers: { gap: 10, paddingBottom: 8 },
  year: { paddingHorizontal: GUTTER },
  list: { gap: 16, paddingHorizontal: GUTTER, paddingTop: 8 },
  tiles: { flexDirection: 'row', gap: 8 },
  tile: {
    flex: 1,
    alignItems: 'center',
    gap: 6,
    paddingVertical: 12,
    borderRadius: 14,
    backgroundColor: colors.card,
  },
  tileTitle: { ...fonts.subtitle },
  tileBadge: { position: 'absolute', top: 8, right: 8 },
}))
