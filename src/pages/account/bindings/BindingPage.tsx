import type { ReactNode } from 'react'
import { type TextKey, useText } from '@/i18n/i18n'
import { Press } from '@/kit/Press'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingPage } from '@/kit/SettingPage'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { showMsg } from '@/utils/toast'

interface Props {
  title: string
  /** Asks the other company who the user is; answers whether the server has taken it. */
  bind: () => Promise<boolean>
  /** Said when the other company names nobody. */
  failure: TextKey
  testID: string
  /** What is bound now, in rows. */
  children: ReactNode
}

/** Shows the bound account of another company, and binds one anew. */
export function BindingPage({ title, bind, failure, testID, children }: Props) {
  const styles = useStyles()
  const t = useText()
  const bindAgain = async () => {
    try {
      showMsg(t((await bind()) ? 'user_setting_bind_success' : 'user_setting_bind_fail'))
    } catch (error) {
      // The message only: an address may hold a key.
      console.warn('[binding]:', error instanceof Error ? error.message : 'failed')
      showMsg(t(failure))
    }
  }
  return (
    <SettingPage title={title} testID={testID}>
      <SettingGroup>{children}</SettingGroup>
      <Press style={styles.button} onPress={() => void bindAgain()} testID="bind-again">
        <Text style={styles.text}>{t('user_setting_wx_bind_again')}</Text>
      </Press>
    </SettingPage>
  )
}

const useStyles = createStyles(({ colors, dark, fonts }) => {
  const color = dark ? colors.text : '#3F618F'
  return {
    button: {
      minHeight: 46,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 23,
      borderWidth: 1,
      borderColor: color,
    },
    text: { ...fonts.title, fontWeight: '600', color },
  }
})
