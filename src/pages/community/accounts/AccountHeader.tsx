/*
 * Draws the top of an account page in layers: the colour taken from the avatar, a dark veil, a
 * gradient that grows stronger towards the bottom, and then the navigation header, name, follow
 * button and bio. The order in the JSX is the painting order, so the two fills must stay before
 * the content. A null account goes through the same layout with placeholders, which keeps the
 * header in shape while the account loads.
 */
import { StyleSheet, View } from 'react-native'
import { CommonHeader } from '@/kit/CommonHeader'
import { Gradient } from '@/kit/Gradient'
import { Text } from '@/kit/Text'
import { UserAvatar, useAvatar } from '@/kit/UserAvatar'
import { useScreenTitle } from '@/kit/useScreenTitle'
import { createStyles, useTheme } from '@/theme/styles'
import type { PlatformAccountRecord } from '@/types/platform'
import { FollowButton } from './FollowButton'
import { PlatformAvatar } from './PlatformAvatar'

const AVATAR_SIZE = 60
/**
 * Gives FollowButton the fields it requires before the account is known; the button is disabled
 * for that time, so the empty id is not followed.
 */
const UNKNOWN = { id: '', name: '--', following: false }

/** An account's name and description on its colour; null until it is known. */
export function AccountHeader({ account }: { account: PlatformAccountRecord | null }) {
  const styles = useStyles()
  const { dark, colors } = useTheme()
  // Name and bio stay undefined for a null account: the screen title is then empty, the name reads
  // "--", and the bio becomes a space that keeps one line of height.
  const { avatar = '', name, bio } = account ?? {}
  // An empty picture means there is no image to show, and PlatformAvatar is drawn from the name
  // instead.
  const { color, picture } = useAvatar(avatar)
  useScreenTitle(name ?? '')
  return (
    <View style={{ backgroundColor: color }} testID="account-header">
      <View style={[StyleSheet.absoluteFill, styles.veil]} />
      <Gradient
        colors={dark ? ['#000000', '#333333'] : ['#666666', '#3F618F']}
        opacities={[0, 0.8]}
        towards="bottom"
        style={StyleSheet.absoluteFill}
      />
      <CommonHeader theme="transparent" />
      <View style={styles.account}>
        {picture !== '' ? (
          <UserAvatar avatar={avatar} size={AVATAR_SIZE} />
        ) : (
          <PlatformAvatar
            name={name}
            size={AVATAR_SIZE}
            color={colors.onBrand}
            letterColor={colors.primary}
          />
        )}
        <Text style={styles.name} numberOfLines={1} accessibilityRole="header">
          {name ?? UNKNOWN.name}
        </Text>
        <FollowButton account={account ?? UNKNOWN} onColor disabled={!account} />
      </View>
      <Text style={styles.bio} numberOfLines={2}>
        {bio || ' '}
      </Text>
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  // White text stays legible on bright colours.
  veil: { backgroundColor: 'rgba(0,0,0,0.25)' },
  account: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingTop: 8,
  },
  name: { ...fonts.h3, flex: 1, fontWeight: '600', color: colors.onBrand },
  bio: {
    ...fonts.subtitle,
    paddingHorizontal: 16,
    paddingTop: 12,
    paddingBottom: 32,
    color: colors.onBrand,
  },
}))
