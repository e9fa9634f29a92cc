/*
 * Tells the user what a search did not bring and offers one button. The kind of lack and the
 * sign-in state together pick the text and the button: signing in, the search settings, or another
 * try. The sign-in state is also watched between renders, so the search can run again without a
 * press.
 */
import { useAtomValue } from 'jotai'
import { useEffect, useEffectEvent, useRef } from 'react'
import { View } from 'react-native'
import { type TextKey, useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Icon } from '@/kit/icons/Icon'
import { Text } from '@/kit/Text'
import { OUTSIDE_NEEDS_SIGN_IN } from '@/platform/http'
import { userInfoAtom } from '@/state/user-info'
import { createStyles, useTheme } from '@/theme/styles'
import { navigation } from '@/utils/navigation'
import type { Missing } from './search-rows'

/**
 * Typed as a Record over Missing, so a new kind does not compile until it has a text.
 */
const TEXTS: Record<Missing, TextKey> = {
  all: 'search_nothing_anywhere',
  outside: 'search_nothing_outside',
  own: 'search_nothing_own',
  users: 'search_no_users',
}

/** Says what is missing in the results, and offers a way out. */
export function SearchNotice({ missing, onRetry }: { missing: Missing; onRetry: () => void }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const { uid } = useAtomValue(userInfoAtom)
  // Signing in is offered only where outside searches need it, and not for a search of users.
  const isGuest = OUTSIDE_NEEDS_SIGN_IN && uid === '' && missing !== 'users'
  // Holds the value of the last effect run; as a ref, it can be written without another render.
  const wasGuest = useRef(isGuest)
  // Lets the effect call the latest onRetry without depending on it, as the parent passes a new
  // function on each render.
  const searchAgain = useEffectEvent(onRetry)
  useEffect(() => {
    // Whoever comes back signed in wants what they had asked for.
    if (wasGuest.current && !isGuest) searchAgain()
    // Written after the comparison, or the change could not be seen. From true to false searches
    // once; the first run does nothing, as both are equal.
    wasGuest.current = isGuest
  }, [isGuest])
  const wayOut = () => {
    // Tested first, so a guest is sent to sign in whatever else is missing.
    if (isGuest) {
      const onPress = () => navigation.navigate('SignIn')
      return { title: t('login_sign_in'), onPress, testID: 'search-sign-in' }
    }
    if (missing === 'own') {
      const onPress = () => navigation.navigate('SearchSetting')
      return { title: t('search_setting'), onPress, testID: 'search-sources' }
    }
    return { title: t('search_again'), onPress: onRetry, testID: 'search-retry' }
  }
  return (
    <View style={styles.notice} accessibilityRole="alert" testID="search-notice">
      <View style={styles.line}>
        <Icon name="information-outline" size={18} color={colors.quietText} />
        <Text style={styles.text}>{t(isGuest ? 'search_guest' : TEXTS[missing])}</Text>
      </View>
      <Button kind="plain" style={styles.wayOut} {...wayOut()} />
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  notice: {
    marginHorizontal: 16,
    paddingTop: 14,
    borderRadius: 14,
    backgroundColor: colors.entryInner,
  },
  line: { flexDirection: 'row', gap: 8, paddingHorizontal: 14 },
  text: {
    ...fonts.subtitle,
    flex: 1,
    lineHeight: (fonts.subtitle.fontSize ?? 0) * 1.45,
    color: colors.quietText,
  },
  wayOut: { alignSelf: 'flex-end' },
}))
