/*
 * Puts the user's lists and labels on two pages of one pager. The index `chosen` is the only
 * state: the titles in the header and the pager both read and set it, and the edit button uses it
 * to open the editor for the page in view.
 */
import { useNavigation } from '@react-navigation/native'
import { useState } from 'react'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Screen } from '@/kit/Screen'
import { TabPager } from '@/kit/TabPager'
import { TabTitles } from '@/kit/TabTitles'
import { useParams } from '@/kit/useParams'
import { LabelsTab } from './labels/LabelsTab'
import { ListsTab } from './lists/ListsTab'

/**
 * The order must match `tabs` below, and the edit button also relies on index 0 being the lists.
 */
const KEYS = ['rank', 'label'] as const

/** The user's own lists and labels. */
export function ListsAndLabelsScreen() {
  const t = useText()
  const navigation = useNavigation()
  const params = useParams('RankingLabel')
  // Without a tab, the lists come first. A name that is not in `KEYS` gives -1, which is raised to
  // 0. The parameter is read only on the first drawing, so later changes to it do not move the
  // page.
  const [chosen, setChosen] = useState(() => Math.max(0, KEYS.indexOf(params?.tab ?? 'rank')))
  const tabs = [
    { key: 'rank', title: t('tab_rank') },
    { key: 'label', title: t('label') },
  ]
  return (
    <Screen
      title={tabs[chosen]?.title}
      placement="center"
      centerComponent={<TabTitles tabs={tabs} chosen={chosen} onChoose={setChosen} />}
      rightComponent={
        <Button
          kind="plain"
          title={t('edit')}
          onPress={() =>
            navigation.navigate('LabelEdit', { type: chosen === 0 ? 'ranking' : 'item' })
          }
          testID="labels-edit"
        />
      }
    >
      <TabPager
        pages={tabs}
        chosen={chosen}
        onChoose={setChosen}
        renderPage={({ key }) => (key === 'rank' ? <ListsTab /> : <LabelsTab />)}
      />
    </Screen>
  )
}
