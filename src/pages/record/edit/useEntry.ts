import { useEffect, useState } from 'react'
import type { TypeKey } from '@/types/item'
import type { PickedCover } from '@/types/routes'
import { entryFields } from '@/works/entry-fields'
import type { EntryKey } from '@/works/entry-layouts'
import { movieDateKey, resolvedMovieDate } from '@/works/film-dates'
import { copyPhoto, type EntryDraft, keepDraft } from './entry-draft'
import { type EntryForm, hasOtherEdits, isDirty } from './entry-form'
import {
  activeEntry,
  applyField,
  type EntryParams,
  type EntryValues,
  initialEntry,
} from './entry-values'
import { useDateDetail } from './useDateDetail'
import type { StoredRecord } from './useStoredRecord'

interface Source {
  params: EntryParams
  record: StoredRecord | null
  uid: string
  /** What an earlier form left behind, and where this one keeps its own. */
  draft: EntryDraft | undefined
  draftKey: string
}

export type Entry = ReturnType<typeof useEntry>

/** The values of the form and their changes, which are kept as a draft at once. */
export function useEntry({ params, record, uid, draft, draftKey }: Source) {
  const [edits, setEdits] = useState(draft?.edits ?? {})
  const [photo, setPhoto] = useState(draft?.photo)
  const [chosen, setChosen] = useState<TypeKey | undefined>(draft?.type)
  const dateDetail = useDateDetail(params, record, uid)

  const initial = initialEntry(params, record, uid, dateDetail)
  const type = chosen ?? initial.type
  const fields =
    type === initial.type
      ? entryFields(type, record ?? {}, dateDetail ?? null)
      : entryFields(type, {}, null)
  const form: EntryForm = {
    fields,
    initial,
    opening: activeEntry(initial, {}, type, fields),
    values: activeEntry(initial, edits, type, fields),
    edits,
    dateCleared:
      type === 'movie' &&
      edits.movie?.pubdate === '' &&
      !!record &&
      movieDateKey(record) !== '' &&
      !record.extra?.pubdateEdited &&
      initialEntry(params, record, uid).pubdate === '',
  }
  const dirty = isDirty(form)
  const otherEdits = hasOtherEdits(form)

  const unsaved = dirty || otherEdits
  useEffect(() => {
    keepDraft(draftKey, unsaved ? { type, edits, photo } : undefined)
  }, [draftKey, unsaved, type, edits, photo])

  // From the last edits, so that two changes in one moment both stay.
  const change = <K extends EntryKey>(key: K, value: EntryValues[K]) =>
    setEdits((last) => applyField(last, type, key, value))
  const setCover = (cover: PickedCover) => {
    setPhoto(cover.photo && copyPhoto(cover.photo, uid))
    change('cover', cover.uri)
  }
  return {
    form,
    record,
    dateDetail,
    photo,
    dirty,
    otherEdits,
    change,
    setCover,
    setType: setChosen,
  }
}

/** The dates of a film by region, where its record or its catalogue tells them. */
export const regionalDates = ({ form, record, dateDetail }: Entry): string | undefined =>
  record && form.initial.type === 'movie' && form.values.type === 'movie'
    ? resolvedMovieDate(record, dateDetail).regional
    : undefined
