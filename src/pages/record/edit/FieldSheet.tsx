/*
 * Picks the editor for one field: the type, the date, a list of names, or else plain text. The
 * order of the checks matters, as the text sheet takes whatever the earlier ones leave over.
 * Dates, names and texts go back to the form through take, which looks at the sheet's visibility
 * first.
 */
import { useText } from '@/i18n/i18n'
import type { TypeKey } from '@/types/item'
import type { EntryFields } from '@/works/entry-fields'
import type { EntryKey } from '@/works/entry-layouts'
import { DateSheet } from './DateSheet'
import type { SheetFrame } from './EntrySheet'
import type { EntryValues, FieldValue } from './entry-values'
import { NamesSheet } from './NamesSheet'
import { TextSheet } from './TextSheet'
import { TypeSheet } from './TypeSheet'

interface FieldSheetProps extends SheetFrame {
  name: EntryKey
  fields: EntryFields
  value: FieldValue
  /** What the field opened with. */
  original: FieldValue
  apply: <K extends EntryKey>(name: K, value: EntryValues[K]) => void
  chooseType: (type: TypeKey) => void
}

/** The editor that suits a field. Each change counts at once; while it closes, none does. */
export function FieldSheet({
  name,
  fields,
  value,
  original,
  apply,
  chooseType,
  ...frame
}: FieldSheetProps) {
  const t = useText()
  const title = t(fields.labels[name])
  const text = String(value)
  // A closing sheet is still mounted and may report a last change, for instance from an input that
  // loses focus. Such a change is dropped here.
  const take: typeof apply = (key, next) => {
    if (frame.visible) apply(key, next)
  }

  if (name === 'type') {
    return <TypeSheet {...frame} value={fields.type} choose={chooseType} />
  }
  if (name === 'pubdate') {
    return (
      <DateSheet {...frame} title={title} value={text} apply={(date) => take('pubdate', date)} />
    )
  }
  // Finding the key in fields.lists, rather than just testing for it, gives it the narrower type
  // that NamesSheet and take need for an array of names.
  const list = fields.lists.find((key) => key === name)
  if (list) {
    return (
      <NamesSheet
        {...frame}
        name={list}
        fields={fields}
        value={Array.isArray(value) ? value : []}
        apply={(names) => take(list, names)}
      />
    )
  }
  return (
    <TextSheet
      {...frame}
      name={name}
      fields={fields}
      value={text}
      original={String(original)}
      apply={(next) => take(name, next)}
    />
  )
}
