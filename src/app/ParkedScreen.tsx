import { useEffect } from 'react'
import { View } from 'react-native'
import { Button } from '@/components/Button'
import { Icon } from '@/components/icons/Icon'
import { Text } from '@/components/Text'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { takeOver } from '@/platform/sole-page'
import { hideSplash } from '@/platform/splash'
import { createStyles, useTheme } from '@/theme/styles'

const TITLE: Words = {
  en: 'Nomra is open in another tab',
  zh_cn: 'Nomra 已在另一个标签页打开',
  zh_tw: 'Nomra 已在另一個分頁開啟',
}
const USE_HERE: Words = { en: 'Use it here', zh_cn: '在这里使用', zh_tw: '在這裡使用' }

/** Stands in the place of the app while another page of the browser has the record. */
export function ParkedScreen() {
  const styles = useStyles()
  const { colors } = useTheme()
  const say = useOwnWords()
  useEffect(() => {
    void hideSplash()
  }, [])
  return (
    <View style={styles.page} testID="parked">
      <Icon name="bookshelf" size={56} color={colors.inactiveColor} />
      <Text style={styles.title}>{say(TITLE)}</Text>
      <Button title={say(USE_HERE)} onPress={takeOver} testID="parked-use-here" />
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
  title: { ...fonts.h4, fontWeight: '600', textAlign: 'center' },
}))
