import { useAtomValue } from 'jotai'
import type { ReactNode } from 'react'
import { View } from 'react-native'
import { Badge } from '@/components/Badge'
import { IconButton } from '@/components/IconButton'
import { Press } from '@/components/Press'
import { Text } from '@/components/Text'
import { UserAvatar } from '@/components/UserAvatar'
import { useText } from '@/i18n/i18n'
import { userInfoAtom } from '@/state/user-info'
import { userSettingAtom } from '@/state/user-setting'
import { points, scale } from '@/theme/scale'
import { createStyles, useTheme } from '@/theme/styles'
import { hasRoute, navigation } from '@/utils/navigation'
import { type Entry, runEntry } from './entries'

/** Who is signed in, whom they follow and who follows them. */
export function PersonHeader({ entries }: { entries: Entry[] }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const { uid, nickname, avatar } = useAtomValue(userInfoAtom)
  const { privacy } = useAtomValue(userSettingAtom)
  const name = nickname || t('login_only')
  const route = nickname ? 'PersonCenter' : 'SignIn'
  const open = hasRoute(route) ? () => navigation.navigate(route) : undefined
  return (
    <View style={styles.row}>
      <Door open={open} label={name} testID="person-avatar">
        <UserAvatar avatar={avatar} size={Number(scale(70))} />
      </Door>
      <View style={styles.texts}>
        <Door open={open} testID="person-name">
          <Text style={styles.name} numberOfLines={1}>
            {name}
          </Text>
        </Door>
        {uid !== '' && !privacy && hasRoute('Follow') && <FollowLine />}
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

interface DoorProps {
  /** Missing while there is no screen behind it. */
  open?: () => void
  label?: string
  testID: string
  children: ReactNode
}

function Door({ open, label, testID, children }: DoorProps) {
  if (!open) return <View testID={testID}>{children}</View>
  return (
    <Press onPress={open} accessibilityLabel={label} testID={testID}>
      {children}
    </Press>
  )
}

const countOf = (value: unknown): number => Math.max(0, Number(value) || 0)

function FollowLine() {
  const styles = useStyles()
  const t = useText()
  const { statistic } = useAtomValue(userInfoAtom)
  return (
    <View style={styles.follow}>
      <Press hitSlop={12} onPress={() => navigation.navigate('Follow')} testID="person-following">
        <Text style={styles.followText}>{`${t('follower')} ${countOf(statistic.followee)}`}</Text>
      </Press>
      <Text style={styles.followText}>|</Text>
      <Press
        hitSlop={12}
        onPress={() => navigation.navigate('Follow', { mode: 2 })}
        testID="person-followers"
      >
        <Text style={styles.followText}>{`${t('followee')} ${countOf(statistic.follower)}`}</Text>
      </Press>
    </View>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingVertical: points(12),
    paddingLeft: points(16),
    paddingRight: points(8),
  },
  texts: { flex: 1, gap: 4, paddingHorizontal: points(12) },
  name: { ...fonts.h1, fontWeight: '700' },
  follow: { flexDirection: 'row', gap: 8 },
  followText: { ...fonts.subtitle },
  dot: { position: 'absolute', top: points(8), right: points(8) },
}))
