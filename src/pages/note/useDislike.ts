import { useText } from '@/i18n/i18n'
import { storeSettings } from '@/state/save-settings'
import { store } from '@/state/store'
import { userSettingAtom } from '@/state/user-setting'
import { navigation } from '@/utils/navigation'
import { ActionSheet } from '@/utils/overlays'

/** Offers to see no more of an author, or to report the note. */
export function useDislike(): (feed: string, user: string) => void {
  const t = useText()
  return (feed, user) => {
    const shield = () => {
      const { shield: before = [] } = store.get(userSettingAtom)
      if (user && !before.includes(user)) void storeSettings({ shield: [...before, user] })
    }
    const report = () => navigation.navigate('Complaint', { feed, user: user || undefined })
    ActionSheet.show({
      options: [[t('not_interested'), t('not_interested_msg')], t('complaint')],
      onPress: (index) => [shield, report][index]?.(),
    })
  }
}
