import { useParams } from '@/kit/useParams'
import { AddForm } from './AddForm'
import { EditForm } from './EditForm'

/** The form by which a work becomes a record, and in which the record's settings are changed. */
export function ItemDetailScreen() {
  const params = useParams('ItemDetail') ?? {}
  const { edit, item, labels, lists, channels } = params
  if (!edit) return <AddForm {...params} />
  return <EditForm id={String(item?.id ?? '')} picked={{ labels, lists, channels }} />
}
