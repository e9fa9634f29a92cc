import { useAtomValue } from 'jotai'
import { useEffect, useEffectEvent, useRef } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { Button } from '@/kit/Button'
import { Icon } from '@/kit/icons/Icon'
import { Text } from '@/kit/Text'
import { OUTSIDE_NEEDS_SIGN_IN } from '@/platform/http'
import { userInfoAtom } from '@/state/user-info'
import { createStyles, useTheme } from '@/theme/styles'
import { navigation } from '@/utils/navigation'
import type { Missing } from './search-rows'

const TEXTS: Record<Missing, Words> = {
  all: {
    en: 'Nothing was found. The search sources may also be out of reach.',
    zh_cn: '没有找到结果，也可能是暂时连不上搜索源。',
    zh_tw: '沒有找到結果，也可能是暫時連不上搜尋來源。',
  },
  outside: {
    en: 'Only your own record had results. The search sources found nothing or are out of reach.',
    zh_cn: '只在你的记录中找到了结果。搜索源没有结果，或暂时连不上。',
    zh_tw: '只在你的記錄中找到了結果。搜尋來源沒有結果，或暫時連不上。',
  },
  own: {
    en: 'Nothing was found in your record, and no search source is switched on.',
    zh_cn: '你的记录中没有找到结果，搜索源也都已关闭。',
    zh_tw: '你的記錄中沒有找到結果，搜尋來源也都已關閉。',
  },
  users: {
    en: 'No user was found. The network may also be out of reach.',
    zh_cn: '没有找到用户，也可能是网络不通。',
    zh_tw: '沒有找到使用者，也可能是網路不通。',
  },
}
const GUEST: Words = {
  en: 'Sign in to search for works here.',
  zh_cn: '登录后即可在这里搜索作品。',
  zh_tw: '登入後即可在這裡搜尋作品。',
}
const RETRY: Words = { en: 'Search again', zh_cn: '再搜一次', zh_tw: '再搜一次' }

/** Says what is missing in the results, and offers a way out. */
export function SearchNotice({ missing, onRetry }: { missing: Missing; onRetry: () => void }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const say = useOwnWords()
  const { uid } = useAtomValue(userInfoAtom)
  const isGuest = OUTSIDE_NEEDS_SIGN_IN && uid === '' && missing !== 'users'
  const wasGuest = useRef(isGuest)
  const searchAgain = useEffectEvent(onRetry)
  useEffect(() => {
    // Whoever comes back signed in wants what they had asked for.
    if (wasGuest.current && !isGuest) searchAgain()
    wasGuest.current = isGuest
  }, [isGuest])
  const wayOut = () => {
    if (isGuest) {
      const onPress = () => navigation.navigate('SignIn')
      return { title: t('login_sign_in'), onPress, testID: 'search-sign-in' }
    }
    if (missing === 'own') {
      const onPress = () => navigation.navigate('SearchSetting')
      return { title: t('search_setting'), onPress, testID: 'search-sources' }
    }
    return { title: say(RETRY), onPress: onRetry, testID: 'search-retry' }
  }
  return (
    <View style={styles.notice} accessibilityRole="alert" testID="search-notice">
      <View style={styles.line}>
        <Icon name="information-outline" size={18} color={colors.quietText} />
        <Text style={styles.text}>{say(isGuest ? GUEST : TEXTS[missing])}</Text>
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
