import { type RouteProp, useRoute } from '@react-navigation/native'
import type { RootParams } from '@/types/routes'
import { LabelEditor } from './labels/LabelEditor'
import { ListEditor } from './lists/ListEditor'

/** Where labels, or lists, are added, named, put in order and removed. */
export function LabelEditScreen() {
  const { params } = useRoute<RouteProp<RootParams, 'LabelEdit'>>()
  return params?.type === 'ranking' ? <ListEditor /> : <LabelEditor />
}
