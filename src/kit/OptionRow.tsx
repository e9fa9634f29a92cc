import { type TextKey, useText } from '@/i18n/i18n'
import { ActionSheet } from '@/utils/overlays'
import { SettingRow } from './SettingRow'

/** A name reads the same in every language. */
type Option<T> = { value: T } & ({ text: TextKey } | { name: string })

export type Options<T> = readonly Option<T>[]

interface OptionRowProps<T> {
  title: string
  options: Options<T>
  value: T
  onChange: (value: T) => void
  disabled?: boolean
  testID: string
}

/** A row whose value is chosen from a sheet. */
export function OptionRow<T>({ options, value, onChange, ...row }: OptionRowProps<T>) {
  const t = useText()
  const labels = options.map((option) => ('text' in option ? t(option.text) : option.name))
  const chosen = options.findIndex((option) => option.value === value)
  const choose = () =>
    ActionSheet.show({
      title: row.title,
      options: labels,
      selectedIndex: chosen,
      onPress: (index) => onChange(options[index].value),
    })
  return <SettingRow {...row} value={labels[chosen] ?? ''} onPress={choose} />
}
