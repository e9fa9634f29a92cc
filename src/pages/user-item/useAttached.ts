import { useMemo } from 'react'
import { ofKind } from '@/db/of-kind'
import { containsValue } from '@/db/sql-builder'
import type { Feed, Ticket, UserLabel } from '@/types/record'
import type { UserChannels } from '@/views/records/record-channels'
import { useUserChannels } from '@/views/records/useUserChannels'
import { useRows } from '@/views/useRows'
import { useTickets } from '@/views/useTickets'

export interface Attached {
  channels: UserChannels
  /** The user's own that hold the record. */
  lists: UserLabel[]
  /** The community's rankings that they collected. */
  collected: UserLabel[]
  notes: Feed[]
  tickets: Ticket[]
}

interface Model<P> {
  toPureData(): P
}

/** Made anew only when the rows are others: the timeline is drawn from its notes. */
const usePure = <P>(rows: readonly Model<P>[] | undefined): P[] | undefined =>
  useMemo(() => rows?.map((row) => row.toPureData()), [rows])

/**
 * What belongs to a record and is kept beside it; undefined until all of it is read, so that nothing
 * on the page moves to make room for the rest.
 */
export function useAttached(id: string): Attached | undefined {
  // Asked for first, so known once the others are.
  const channels = useUserChannels()
  const lists = usePure(
    useRows('user_labels', (query) => query.where(containsValue('items', id)), id),
  )
  const collected = usePure(useRows('user_labels', (query) => ofKind(query, 'collected')))
  const notes = usePure(useRows('feeds', (query) => query.where('user_item_id', '=', id), id))
  const tickets = useTickets((query) => query.where('user_item_id', '=', id), id)
  return lists && collected && notes && tickets && { channels, lists, collected, notes, tickets }
}
