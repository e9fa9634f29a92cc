import { useAtomValue } from 'jotai'
import { StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { CommonHeader } from '@/kit/CommonHeader'
import { Gradient } from '@/kit/Gradient'
import { Text } from '@/kit/Text'
import { NO_AVATAR, UserAvatar, useAvatar } from '@/kit/UserAvatar'
import { userInfoAtom } from '@/state/user-info'
import { scale } from '@/theme/scale'
import { createStyles, useTheme } from '@/theme/styles'
import { headCount } from '@/utils/numbers'
import { BlurredPicture } from '@/views/BlurredPicture'
import { PillButton } from './PillButton'
import type { useProfile } from './useProfile'

interface Props extends Omit<ReturnType<typeof useProfile>, 'catchUp'> {
  id: string
}

/** Who it is, whom they follow and who follows them, and the button that joins the latter. */
export function ProfileHeader({ id, profile, busy, toggleFollow }: Props) {
  const styles = useStyles()
  const t = useText()
  const { uid } = useAtomValue(userInfoAtom)
  const { nickname = '', avatar = '', statistic, follow = false } = profile ?? {}
  const following = `${t('follower')} ${headCount(statistic?.followee)}`
  const followers = `${t('followee')} ${headCount(statistic?.follower)}`
  return (
    <View style={styles.head}>
      <Ground avatar={avatar} />
      <CommonHeader theme="transparent" title={nickname} centerComponent={<View />} />
      <View style={styles.row}>
        <View style={styles.ring}>
          <UserAvatar avatar={avatar} size={scale(80)} />
        </View>
        <View style={styles.texts}>
          <View style={styles.line}>
            <Text
              style={styles.name}
              numberOfLines={1}
              accessibilityRole="header"
              testID="profile-name"
            >
              {nickname || '--'}
            </Text>
            {id !== uid && (
              <PillButton
                title={t(follow ? 'user_info_unfollow' : 'user_info_follow')}
                onPress={toggleFollow}
                disabled={busy || !profile}
                style={follow ? styles.unfollow : styles.follow}
                textStyle={follow ? styles.white : styles.followText}
                testID="profile-follow"
              />
            )}
          </View>
          <Text style={styles.counts} testID="profile-counts">
            {`${following}｜${followers}`}
          </Text>
        </View>
      </View>
    </View>
  )
}

/** The avatar's picture or colour, dark enough for white text. */
function Ground({ avatar }: { avatar: string }) {
  const styles = useStyles()
  const { dark } = useTheme()
  const { color, picture, onError } = useAvatar(avatar)
  const shade = dark ? '#333333' : NO_AVATAR
  return (
    <View style={[styles.ground, { backgroundColor: color }]} aria-hidden pointerEvents="none">
      {picture !== '' && <BlurredPicture uri={picture} onError={onError} />}
      <View style={[StyleSheet.absoluteFill, styles.veil]} />
      <Gradient
        colors={[shade, shade]}
        opacities={[0, 0.8]}
        towards="bottom"
        style={StyleSheet.absoluteFill}
      />
    </View>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  head: { paddingBottom: 20 },
  ground: { ...StyleSheet.absoluteFill, overflow: 'hidden' },
  // White small text on it is legible over a white picture, too.
  veil: { backgroundColor: 'rgba(0,0,0,0.6)' },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingHorizontal: 16,
    paddingTop: 8,
    paddingBottom: 20,
  },
  ring: { borderWidth: 2, borderColor: 'rgba(255,255,255,0.85)', borderRadius: 779 },
  texts: { flex: 1, gap: 6 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 32 },
  name: { ...fonts.h2, flexShrink: 1, fontWeight: '700', color: '#fff' },
  counts: { ...fonts.subtitle, color: '#fff' },
  follow: { marginLeft: 'auto', backgroundColor: '#fff' },
  unfollow: {
    marginLeft: 'auto',
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.7)',
    backgroundColor: 'transparent',
  },
  white: { color: '#fff' },
  followText: { color: NO_AVATAR },
}))
