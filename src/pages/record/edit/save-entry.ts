import type { Database } from '@/db/database'
import { updateUserItem } from '@/db/user-items'
import { type EntryPayload, entryPayload } from '@/search/entry-payload'
import { type PictureFile, uploadPhoto } from '@/services/storage'
import type { CatalogueDetail } from '@/types/search'
import { getImageUrl } from '@/utils/images'
import { sleep } from '@/utils/timing'
import { dropDownload } from '../cover/download-cover'
import { hasChanged, valuesToSave } from './entry-form'
import type { Entry } from './useEntry'

/** After this the user gets the form back, with everything in it. */
const UPLOAD_PATIENCE_MS = 120_000

async function upload(uid: string, photo: PictureFile, name: string): Promise<string> {
  const result = await Promise.race([
    uploadPhoto(uid, photo, 'cover', name, false, true),
    sleep(UPLOAD_PATIENCE_MS),
  ])
  return result?.image ?? ''
}

/** The record's fields, with the address of the cover when it was changed. */
async function fieldsToSave(
  { form, record, dateDetail, photo }: Entry,
  uid: string,
  detail: CatalogueDetail | undefined,
): Promise<{ payload: EntryPayload; cover?: string }> {
  const { initial, fields, dateCleared } = form
  const values = valuesToSave(form)
  const payload = entryPayload(
    record,
    initial,
    values,
    fields,
    uid,
    detail,
    dateDetail,
    dateCleared,
  )
  if (!hasChanged(form)('cover')) return { payload }
  const cover = photo ? await upload(uid, photo, record?.id ?? payload.did) : values.cover
  if (!cover) throw new Error('the cover has no address')
  return { payload, cover }
}

/** Writes the new description of a record; fails when any part of it could not be kept. */
export async function saveRecord(
  database: Database,
  entry: Entry & { record: NonNullable<Entry['record']> },
  uid: string,
  detail: CatalogueDetail | undefined,
): Promise<void> {
  const { id, image = '' } = entry.record
  const { payload, cover } = await fieldsToSave(entry, uid, detail)
  // The catalogue's cover needs no copy among the user's own.
  const customImage = cover === getImageUrl({ image }) ? '' : cover
  if (!(await updateUserItem(database, { ...payload, id, image, customImage }))) {
    throw new Error('the record was not written')
  }
  if (entry.photo) dropDownload(entry.photo.path)
}

/** The work that the record form then adds. */
export async function newWork(entry: Entry, uid: string): Promise<EntryPayload> {
  const { payload, cover = '' } = await fieldsToSave(entry, uid, undefined)
  return { ...payload, image: cover }
}
