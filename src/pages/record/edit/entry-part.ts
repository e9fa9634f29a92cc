import type { RefCallback } from 'react'
import type { TextInput } from 'react-native'
import type { EntryKey } from '@/works/entry-layouts'
import type { EntryForm } from './entry-form'
import type { Entry } from './useEntry'

/** What every part of the form gets. */
export interface EntryPart {
  form: EntryForm
  change: Entry['change']
  /** Opens the sheet of a field. */
  open: (key: EntryKey) => void
  /** While the record is written. */
  held: boolean
  /** Fields that are typed in right here make themselves known, to get the focus. */
  inputRef: (key: EntryKey) => RefCallback<TextInput>
}
