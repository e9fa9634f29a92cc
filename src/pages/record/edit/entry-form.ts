import { COMMON } from '@/constants/common'
import type { Translate } from '@/i18n/i18n'
import type { TypeKey } from '@/types/item'
import { type EntryFields, entryFields, equalValue } from '@/works/entry-fields'
import type { EntryKey } from '@/works/entry-layouts'
import {
  activeEntry,
  type EntryEdits,
  type EntryValues,
  type FieldValue,
  normalizeFieldValue,
  validation,
} from './entry-values'

/** The form as it stands: what it opened with, and what the user made of it. */
export interface EntryForm {
  fields: EntryFields
  /** What the work had, whatever type is chosen now. */
  initial: EntryValues
  /** What the fields of the chosen type opened with. */
  opening: EntryValues
  values: EntryValues
  edits: EntryEdits
  /** The user emptied the date of a film that had none of its own. */
  dateCleared: boolean
}

export function hasChanged({ fields, initial, opening, values, dateCleared }: EntryForm) {
  return (key: EntryKey): boolean => {
    if (key === 'type') return values.type !== initial.type
    if (key === 'pubdate' && dateCleared) return true
    return !equalValue(normalizeFieldValue(fields, key, values[key]), opening[key])
  }
}

export const isDirty = (form: EntryForm): boolean => form.fields.keys.some(hasChanged(form))

/** Whether the user filled in fields of a type that is not chosen any more; they are not saved. */
export function hasOtherEdits({ initial, edits, fields: { type: chosen } }: EntryForm): boolean {
  const holdsChanges = (type: TypeKey): boolean => {
    const baseline = activeEntry(initial, {}, type, entryFields(type))
    const changes = Object.entries(edits[type] ?? {}) as [EntryKey, FieldValue][]
    return changes.some(([key, value]) => !equalValue(value, baseline[key]))
  }
  return COMMON.TABS.some((type) => type !== chosen && holdsChanges(type))
}

const trimmed = (value: FieldValue): FieldValue =>
  typeof value === 'string' ? value.trim() : value

const valueToSave = (fields: EntryFields, key: EntryKey, value: FieldValue): FieldValue =>
  normalizeFieldValue(fields, key, trimmed(value))

/** The first field that cannot be saved as it is, and what to tell the user. */
export function firstProblem(
  translate: Translate,
  form: EntryForm,
): { field: EntryKey; message: string } | undefined {
  const { fields, values } = form
  const changed = hasChanged(form)
  for (const field of fields.keys) {
    if (field !== 'title' && field !== 'author' && !changed(field)) continue
    const value = valueToSave(fields, field, values[field])
    const message = validation(translate, fields, field, value)
    if (message) return { field, message }
  }
  return undefined
}

/** The values without what slipped in while typing. */
export function valuesToSave(form: EntryForm): EntryValues {
  const { fields, values } = form
  const changed = hasChanged(form)
  const text = (key: 'title' | 'subtitle' | 'page' | 'episodes' | 'duration'): string =>
    String(valueToSave(fields, key, values[key]))
  const count = (key: 'page' | 'duration') => (changed(key) ? text(key) : values[key])
  return {
    ...values,
    title: text('title'),
    subtitle: text('subtitle'),
    page: count('page'),
    episodes: text('episodes'),
    duration: count('duration'),
  }
}
