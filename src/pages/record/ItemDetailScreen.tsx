import { type RouteProp, useRoute } from '@react-navigation/native'
import type { RootParams } from '@/types/routes'
import { AddForm } from './AddForm'

/** The form by which a work becomes a record, and in which the record's settings are changed. */
export function ItemDetailScreen() {
  const { params = {} } = useRoute<RouteProp<RootParams, 'ItemDetail'>>()
  return <AddForm {...params} />
}
