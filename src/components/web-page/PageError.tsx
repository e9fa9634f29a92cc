import { View } from 'react-native'
import { Button } from '@/components/Button'
import { Icon } from '@/components/icons/Icon'
import { Text } from '@/components/Text'
import { useText } from '@/i18n/i18n'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { createStyles, useTheme } from '@/theme/styles'

const FAILED: Words = {
  en: 'This page cannot be shown',
  zh_cn: '网页无法打开',
  zh_tw: '網頁無法開啟',
}

/** In the place of a page that did not come. */
export function PageError({ retry }: { retry?: () => void }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const say = useOwnWords()
  return (
    <View style={styles.page} accessibilityRole="alert" testID="web-page-error">
      <Icon name="web-off" size={48} color={colors.inactiveColor} />
      <Text style={styles.text}>{say(FAILED)}</Text>
      {retry && <Button kind="secondary" title={t('podcast_episode_retry')} onPress={retry} />}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  page: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 16,
    padding: 24,
    backgroundColor: colors.pageBackground,
  },
  text: { ...fonts.title, color: colors.subText, textAlign: 'center' },
}))
