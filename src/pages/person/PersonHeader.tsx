/*
 * Draws the head of the person's page: avatar, name and follow counts, with the entries it is
 * given as icon buttons at the end of the row. Avatar and name share one handler, which leads to
 * the user's page or to signing in. The follow line appears only for a signed-in user without
 * privacy, and measures its own height to notice when it has wrapped.
 */
import { useAtomValue } from 'jotai'
import { useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Badge } from '@/kit/Badge'
import { IconButton } from '@/kit/IconButton'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { UserAvatar } from '@/kit/UserAvatar'
import { userInfoAtom } from '@/state/user-info'
import { userSettingAtom } from '@/state/user-setting'
import { scale } from '@/theme/scale'
import { createStyles, useTheme } from '@/theme/styles'
import { navigation } from '@/utils/navigation'
import { headCount } from '@/utils/numbers'
import { type Entry, runEntry } from './entries'

/**
 * Scaled once, when the module loads. The icon that stands in for a missing avatar takes 0.6 of
 * it, which is 42 points for an avatar of 70.
 */
const AVATAR_SIZE = scale(70)
const NOBODY = 'rgba(255,255,255,0.7)'

/** Who is signed in, whom they follow and who follows them. */
export function PersonHeader({ entries }: { entries: Entry[] }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const { uid, nickname, avatar } = useAtomValue(userInfoAtom)
  const { privacy } = useAtomValue(userSettingAtom)
  // An empty nickname also falls back to the invitation to sign in. The length of the result
  // decides the font: 10 characters keep the large one and 11 take the smaller. It is counted in
  // UTF-16 units, so many emoji count as two or more.
  const name = nickname || t('login_only')
  // Depends on the nickname, as the text above does, so what is shown and where the tap leads
  // cannot disagree. The follow line asks for the uid instead.
  const route = nickname ? 'PersonCenter' : 'SignIn'
  const open = () => navigation.navigate(route)
  return (
    <View style={styles.row}>
      <Press onPress={open} accessibilityLabel={name} testID="person-avatar">
        <View style={styles.ring}>
          <UserAvatar avatar={avatar} size={AVATAR_SIZE} />
          {avatar === '' && (
            <View style={styles.nobody}>
              <Icon name="account" size={AVATAR_SIZE * 0.6} color={NOBODY} />
            </View>
          )}
        </View>
      </Press>
      <View style={styles.texts}>
        <Press onPress={open} testID="person-name">
          <Text style={[styles.name, name.length > 10 && styles.longName]} numberOfLines={2}>
            {name}
          </Text>
        </Press>
        {uid !== '' && !privacy && <FollowLine />}
      </View>
      {entries.map((entry) => (
        <View key={entry.id}>
          <IconButton
            name={entry.icon}
            accessibilityLabel={entry.title}
            onPress={() => runEntry(entry)}
            testID={`person-${entry.id}`}
          />
          {entry.badge !== undefined && (
            <Badge
              size={8}
              label={entry.badge}
              backgroundColor={colors.danger}
              containerStyle={styles.dot}
            />
          )}
        </View>
      ))}
    </View>
  )
}

/** Up to a finger's height, without reaching over the neighbour. */
const FOLLOW_SLOP = { top: 14, bottom: 14, left: 4, right: 4 }

/**
 * The text keys and the fields cross over: the `followee` count stands beside `t('follower')` and
 * opens the screen without parameters, while the `follower` count stands beside `t('followee')`
 * and opens it with mode 2. Keep each count with its destination when changing either.
 */
function FollowLine() {
  const styles = useStyles()
  const t = useText()
  const { fonts } = useTheme()
  const { statistic } = useAtomValue(userInfoAtom)
  // Zero until the first layout, which counts as one line, so the bar between the two counts is
  // visible from the start.
  const [height, setHeight] = useState(0)
  // With a line height of 20 the limit is 40. One line measures 20 and keeps the bar; two lines
  // with the gap of 4 between them measure 44, and the bar, which would dangle at the end of a
  // line or begin one, is hidden.
  const inOneLine = height < 2 * fonts.subtitle.lineHeight
  return (
    <View
      style={styles.follow}
      onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
    >
      <Press
        hitSlop={FOLLOW_SLOP}
        onPress={() => navigation.navigate('Follow')}
        testID="person-following"
      >
        <Text style={styles.followText}>{`${t('follower')} ${headCount(statistic.followee)}`}</Text>
      </Press>
      <Text style={[styles.followText, !inOneLine && styles.unseen]}>|</Text>
      <Press
        hitSlop={FOLLOW_SLOP}
        onPress={() => navigation.navigate('Follow', { mode: 2 })}
        testID="person-followers"
      >
        <Text style={styles.followText}>{`${t('followee')} ${headCount(statistic.follower)}`}</Text>
      </Press>
    </View>
  )
}

/**
 * The ring has no size of its own: it is as large as the avatar plus 2 points of border on each
 * side, and a radius far beyond half of that makes it round. `texts` takes all the width left
 * over, which pushes the buttons to the end of the row.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingVertical: 12,
    paddingLeft: 16,
    paddingRight: 8,
  },
  ring: {
    borderWidth: 2,
    borderColor: colors.card,
    borderRadius: 779,
  },
  nobody: {
    position: 'absolute',
    left: 0,
    right: 0,
    top: 0,
    bottom: 0,
    alignItems: 'center',
    justifyContent: 'center',
  },
  texts: { flex: 1, gap: 4, paddingHorizontal: 12 },
  name: { ...fonts.h1, fontWeight: '700' },
  longName: fonts.h2,
  follow: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 8, rowGap: 4 },
  // Its room stays, or the line would be joined again.
  unseen: { opacity: 0 },
  followText: { ...fonts.subtitle },
  dot: { position: 'absolute', top: 8, right: 8 },
}))
