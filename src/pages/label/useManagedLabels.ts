/*
 * Reads the user's named rows of one kind, sorts them by the field that holds their order, and
 * hands them on as managed rows.
 */
import { useMemo } from 'react'
import { ofKind } from '@/db/of-kind'
import type { UserLabel } from '@/types/record'
import { inOrder } from '@/utils/label-kinds'
import { type Managed, useManagedRows } from '@/views/manage/useManaged'
import { useRows } from '@/views/useRows'

/**
 * The order of each kind is kept in its own field; what stores an order must write the same one.
 */
const ORDERS = {
  label: 'labelPriority',
  group: 'groupOrder',
  list: 'priority',
  channel: 'priority',
} as const

/** The user's labels, groups, lists or channels in their order, also those that another device adds. */
export function useManagedLabels(kind: keyof typeof ORDERS): Managed<UserLabel> {
  const stored = useRows(
    'user_labels',
    (query) => ofKind(query, kind).where('content', '!=', '').orderBy('created_at', 'desc'),
    kind,
    ['content', 'options', 'items'],
  )
  // Undefined passes through, so that rows still being read are not taken for none.
  const rows = useMemo(
    () =>
      stored &&
      inOrder(
        stored.map((row) => row.toPureData()),
        ORDERS[kind],
      ),
    [stored, kind],
  )
  return useManagedRows(rows)
}
