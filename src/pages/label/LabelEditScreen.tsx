import { useParams } from '@/kit/useParams'
import { LabelEditor } from './labels/LabelEditor'
import { ListEditor } from './lists/ListEditor'

/** Where labels, or lists, are added, named, put in order and removed. */
export function LabelEditScreen() {
  const params = useParams('LabelEdit')
  return params?.type === 'ranking' ? <ListEditor /> : <LabelEditor />
}
