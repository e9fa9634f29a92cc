import { useNavigation } from '@react-navigation/native'
import type { ReactNode } from 'react'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { createStyles } from '@/theme/styles'
import { Button } from './Button'
import { FormScrollView } from './FormScrollView'
import { Screen } from './Screen'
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
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const navigation = useNavigation()
  // A second tap may still reach the page while it leaves.
  const save = () => {
    if (navigation.isFocused()) onSave?.()
  }
  return (
    <Screen
      title={title}
      onBack={useLeave()}
      rightComponent={
        <>
          {action}
          {onSave && (
            <Button kind="plain" title={t('save')} onPress={save} testID={`${testID}-save`} />
          )}
        </>
      }
      ground="soft"
      testID={testID}
    >
      <FormScrollView contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}>
        {children}
      </FormScrollView>
    </Screen>
  )
}

const useStyles = createStyles(() => ({
  content: { gap: 24, paddingHorizontal: 16, paddingTop: 8 },
}))
