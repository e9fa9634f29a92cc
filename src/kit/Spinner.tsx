import { ActivityIndicator, type ActivityIndicatorProps } from 'react-native'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { useTheme } from '@/theme/styles'

export const LOADING: Words = { en: 'Loading', zh_cn: '加载中', zh_tw: '載入中' }

/** Something is on its way. */
export function Spinner(props: ActivityIndicatorProps) {
  const { colors } = useTheme()
  const say = useOwnWords()
  return <ActivityIndicator color={colors.quietText} accessibilityLabel={say(LOADING)} {...props} />
}
