/*
 * Lists the stubs of one type of work, or of every type, in the order the user has set. The query
 * yields the tickets, a memo sorts them by the setting, and a tap on a stub opens the view of that
 * ticket by its id.
 */
import { useNavigation } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { useMemo } from 'react'
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { LazyPlaceholder } from '@/kit/lists/LazyPlaceholder'
import { RowList } from '@/kit/lists/RowList'
import { normalizeTicketSort, userSettingAtom } from '@/state/user-setting'
import type { ItemType } from '@/types/item'
import { useTickets } from '@/views/useTickets'
import { TicketStub } from './TicketStub'
import { sortTickets } from './ticket-sort'

/** The user's stubs for works of a type, or with 0 for all works. */
export function TicketScreen({ type }: { type: ItemType | 0 }) {
  const navigation = useNavigation()
  const { bottom } = useSafeAreaInsets()
  const { ticketSort } = useAtomValue(userSettingAtom)
  const tickets = useTickets(
    (query) => (type === 0 ? query : query.where('type', '=', type)),
    String(type),
  )
  // Stays undefined until the tickets are loaded, which shows the placeholder; an empty result is
  // an array and gets the list.
  const sorted = useMemo(() => tickets && sortTickets(tickets, ticketSort), [tickets, ticketSort])
  if (!sorted) return <LazyPlaceholder />
  // The key of the list is built from the normalized setting, so a change of field or order mounts
  // a new list.
  const { field, order } = normalizeTicketSort(ticketSort)
  return (
    <RowList
      // Another order is read from its top.
      key={`${field} ${order}`}
      data={sorted}
      keyExtractor={({ id }) => id}
      renderItem={({ item: ticket }) => (
        <View style={STUB}>
          <TicketStub
            ticket={ticket}
            onPress={() => navigation.navigate('TicketView', { id: ticket.id })}
          />
        </View>
      )}
      contentContainerStyle={{ paddingTop: 8, paddingBottom: bottom + 16 }}
      testID="ticket-list"
    />
  )
}

/**
 * Outside the component, so that rows share one style object across renders.
 */
const STUB = { marginBottom: 10 }
