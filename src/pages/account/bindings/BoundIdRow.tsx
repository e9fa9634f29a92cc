/*
 * Shows a shortened account id in a setting row, or the unbound text where shortId gives an empty
 * string.
 */
import { useText } from '@/i18n/i18n'
import { SettingRow } from '@/kit/SettingRow'
import { shortId } from '../short-id'

export function BoundIdRow({ title, id }: { title: string; id: string }) {
  const t = useText()
  return <SettingRow title={title} value={shortId(id) || t('unbind')} testID="bound-id" />
}
