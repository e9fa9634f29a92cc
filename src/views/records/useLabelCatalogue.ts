import { useMemo } from 'react'
import { containsValue } from '@/db/sql-builder'
import { useRows } from '@/views/useRows'
import { catalogueOf, type LabelCatalogue, NO_LABELS } from './label-catalogue'

/** The user's labels, their groups and the channels, live; none until they are read. */
export function useLabelCatalogue(): LabelCatalogue {
  const rows = useRows('user_labels', (query) =>
    query
      .where('content', '!=', '')
      .where(({ not, or }) =>
        not(or(['favorite', 'ranking'].map((word) => containsValue('options', word)))),
      )
      .orderBy('created_at', 'desc'),
  )
  return useMemo(() => (rows ? catalogueOf(rows) : NO_LABELS), [rows])
}
