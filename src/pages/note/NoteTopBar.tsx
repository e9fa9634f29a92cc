import { View } from 'react-native'
import type { SharedValue } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { createStyles } from '@/theme/styles'
import { goBack } from '@/utils/navigation'
import { ClosedTitle } from './WorkHeader'

export const BAR_HEIGHT = 45

interface Props {
  title: string
  offset: SharedValue<number>
  onShare: () => void
}

export function NoteTopBar({ title, offset, onShare }: Props) {
  const styles = useStyles()
  const { top } = useSafeAreaInsets()
  const t = useText()
  return (
    <View style={[styles.bar, { marginTop: top }]} testID="header">
      <IconButton
        name="chevron-left"
        size={28}
        color="#fff"
        onPress={goBack}
        accessibilityLabel={t('back')}
        testID="header-back"
      />
      <ClosedTitle title={title} offset={offset} />
      <IconButton
        name="export-variant"
        size={22}
        color="#fff"
        onPress={onShare}
        accessibilityLabel={t('share')}
        testID="note-page-share"
      />
    </View>
  )
}

const useStyles = createStyles(() => ({
  bar: { flexDirection: 'row', alignItems: 'center', height: BAR_HEIGHT },
}))
