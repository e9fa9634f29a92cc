/*
 * Draws a button that toggles whether an account is followed. useIsFollowed decides both label and
 * look, and a press hands the account to toggleFollow, so the component keeps no state of its own.
 */
import { useText } from '@/i18n/i18n'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import type { PlatformAccountRecord } from '@/types/platform'
import { toggleFollow, useIsFollowed } from './follows'

interface FollowButtonProps {
  /**
   * Three fields are enough, which lets AccountHeader pass a placeholder while its account is
   * loading.
   */
  account: Pick<PlatformAccountRecord, 'id' | 'name' | 'following'>
  /** Tells nothing when it fails. */
  quiet?: boolean
  /** On a coloured ground. */
  onColor?: boolean
  disabled?: boolean
}

/** Follows an account, or leaves it. */
export function FollowButton({ account, quiet, onColor = false, disabled }: FollowButtonProps) {
  const styles = useStyles()
  const t = useText()
  const followed = useIsFollowed(account)
  // Names what a press will do, not the present state: a followed account reads "unfollow".
  const title = t(followed ? 'user_info_unfollow' : 'user_info_follow')
  return (
    <Press
      style={[
        styles.button,
        !followed && styles.filled,
        onColor && styles.onColor,
        onColor && !followed && styles.filledOnColor,
      ]}
      onPress={() => toggleFollow(account, { quiet })}
      disabled={disabled}
      hitSlop={HIT_SLOP}
      accessibilityLabel={`${title} ${account.name}`}
      testID={`follow-${account.id}`}
    >
      <Text
        style={[
          styles.title,
          !followed && styles.filledTitle,
          onColor && (followed ? styles.filledTitle : styles.titleOnColor),
        ]}
        numberOfLines={1}
      >
        {title}
      </Text>
    </Press>
  )
}

/**
 * With the minimum height of 34 this makes a touch area at least 44 high.
 */
const HIT_SLOP = { top: 5, bottom: 5 }

/**
 * Later styles win in the arrays above. On a coloured ground an account not yet followed gets an
 * onBrand fill with brand letters, and a followed one only an onBrand border and letters.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  button: {
    minHeight: 34,
    minWidth: 76,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 14,
    borderRadius: 17,
    borderWidth: 1,
    borderColor: colors.inactiveColor,
  },
  filled: { backgroundColor: colors.brand, borderColor: colors.brand },
  onColor: { borderColor: colors.onBrand },
  filledOnColor: { backgroundColor: colors.onBrand },
  title: { ...fonts.subtitle, color: colors.quietText },
  filledTitle: { color: colors.onBrand, fontWeight: '600' },
  titleOnColor: { color: colors.brand, fontWeight: '600' },
}))
