import { useMemo } from 'react'
import { ofKind } from '@/db/of-kind'
import { useRows } from '@/views/useRows'
import { catalogueOf, type LabelCatalogue, NO_LABELS } from './label-catalogue'

/** The user's labels, their groups and the channels, live; none until they are read. */
export function useLabelCatalogue(): LabelCatalogue {
  const rows = useRows('user_labels', (query) =>
    ofKind(query, 'label', 'group', 'channel')
      .where('content', '!=', '')
      .orderBy('created_at', 'desc'),
  )
  return useMemo(() => (rows ? catalogueOf(rows) : NO_LABELS), [rows])
}
