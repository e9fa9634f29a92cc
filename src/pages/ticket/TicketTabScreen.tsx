/*
 * Shows the tickets in pages, the first for all works and then one for each tab of the app's
 * types. The titles in the header and the pager share one index, so a tap on a title and a swipe
 * lead to the same page. The sort sheet writes to the user's settings, which the list on each page
 * reads for itself, so no order is passed down.
 */
import { useNavigation } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { useState } from 'react'
import { COMMON } from '@/constants/common'
import { builtKey, useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { Screen } from '@/kit/Screen'
import { TabPager } from '@/kit/TabPager'
import { TabTitles } from '@/kit/TabTitles'
import { storeSettings } from '@/state/save-settings'
import { TICKET_SORT_FIELDS, userSettingAtom } from '@/state/user-setting'
import { useTheme } from '@/theme/styles'
import type { ItemType } from '@/types/item'
import { getModeByKey } from '@/utils/item-types'
import { ActionSheet } from '@/utils/overlays'
import { TicketScreen } from './TicketScreen'
import {
  buildTicketSortSheetConfig,
  getTicketSortIconName,
  isDefaultTicketSort,
  selectTicketSortField,
} from './ticket-sort'

/**
 * The titles and the pager take the same array, so the index of a page means the same in both.
 */
interface TicketPage {
  key: string
  title: string
  /** 0 for the tickets of every type. */
  type: ItemType | 0
}

/** All ticket stubs, a page for each type of work. */
export function TicketTabScreen() {
  const { colors } = useTheme()
  const t = useText()
  const navigation = useNavigation()
  const { ticketSort } = useAtomValue(userSettingAtom)
  // A position in the pages, not a type: 0 is the page of all tickets.
  const [chosen, setChosen] = useState(0)
  const pages: TicketPage[] = [
    { key: 'all', title: t('all'), type: 0 },
    ...COMMON.TABS.map((key) => ({
      key,
      title: t(builtKey(`tab_${key}`)),
      type: getModeByKey(key),
    })),
  ]
  const chooseSort = () =>
    ActionSheet.show({
      ...buildTicketSortSheetConfig(ticketSort, t),
      title: t('ticket_sort'),
      // The sheet reports the position of the pressed entry, so its entries must be in the order
      // of TICKET_SORT_FIELDS. The current setting goes in as well, since the new one is worked
      // out from it.
      onPress: (index) =>
        storeSettings({
          ticketSort: selectTicketSortField(ticketSort, TICKET_SORT_FIELDS[index]),
        }),
    })
  return (
    <Screen
      title={t('person_ticket')}
      centerFill
      centerComponent={<TabTitles tabs={pages} chosen={chosen} onChoose={setChosen} />}
      rightComponent={
        <>
          <IconButton
            name={getTicketSortIconName(ticketSort)}
            color={isDefaultTicketSort(ticketSort) ? colors.text : colors.activeColor}
            onPress={chooseSort}
            accessibilityLabel={t('ticket_sort')}
            testID="tickets-sort"
          />
          <IconButton
            name="plus"
            size={28}
            onPress={() => navigation.navigate('TicketEdit')}
            accessibilityLabel={t('ticket_add')}
            testID="tickets-add"
          />
        </>
      }
      ground="soft"
      testID="tickets"
    >
      <TabPager
        pages={pages}
        chosen={chosen}
        onChoose={setChosen}
        renderPage={({ type }) => <TicketScreen type={type} />}
      />
    </Screen>
  )
}
