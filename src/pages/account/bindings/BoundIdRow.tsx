import { SettingRow } from '@/components/SettingRow'
import { useText } from '@/i18n/i18n'

/** Ids of other companies are long, and their beginning tells them apart. */
const SHOWN = 13

export function BoundIdRow({ title, id }: { title: string; id: string }) {
  const t = useText()
  return <SettingRow title={title} value={id.slice(0, SHOWN) || t('unbind')} testID="bound-id" />
}
