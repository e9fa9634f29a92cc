import { useNavigation } from '@react-navigation/native'
import type { ReactNode } from 'react'
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { createStyles, useTheme } from '@/theme/styles'
import { Button } from './Button'
import { CommonHeader } from './CommonHeader'
import { FormScrollView } from './FormScrollView'
import { useLeave } from './useLeave'

interface Props {
  title: string
  /** For choices that count once they are saved; going back drops them. */
  onSave?: () => void
  /** In the header, before "save". */
  action?: ReactNode
  testID: string
  children: ReactNode
}

/** A page of settings, in groups. */
export function SettingPage({ title, onSave, action, testID, children }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const navigation = useNavigation()
  // A second tap may still reach the page while it leaves.
  const save = () => {
    if (navigation.isFocused()) onSave?.()
  }
  return (
    <View style={styles.page} testID={testID}>
      <CommonHeader
        title={title}
        backgroundColor={colors.background}
        onBack={useLeave()}
        rightComponent={
          <>
            {action}
            {onSave && (
              <Button kind="plain" title={t('save')} onPress={save} testID={`${testID}-save`} />
            )}
          </>
        }
      />
      <FormScrollView contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}>
        {children}
      </FormScrollView>
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  page: { flex: 1, backgroundColor: colors.background },
  content: { gap: 24, paddingHorizontal: 16, paddingTop: 8 },
}))
