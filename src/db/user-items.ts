import { failureText } from '@/i18n/known-reason'
import type { ItemStatus, ItemType } from '@/types/item'
import type { UserItem, UserItemExtra, UserItemTickets } from '@/types/record'
import { type DateInput, toMillis } from '@/utils/days'
import { uuid } from '@/utils/id'
import { getLargeCoverImage } from '@/utils/images'
import { type ChangeRounds, getRecordTimeInfo } from '@/utils/rounds'
import { showMsg } from '@/utils/toast'
import { canWriteToDatabase, SyncFailed } from './can-write'
import { isoText, readObject } from './columns'
import { convertUserItemToRecord, roundColumns, type WorkDescription } from './conversions'
import type { Database } from './database'
import { readRounds } from './entries'
import { StoreError } from './errors'
import { findRecordsOf } from './own-records'
import { likeText } from './sql-builder'
import { ownerOf } from './user-record'

/** A work to add: a search hit with what the form adds to it. */
export interface NewUserItem extends WorkDescription {
  did?: string | number
  type: ItemType
  origin?: string
  image?: string
  status?: ItemStatus
  thumb?: number
  channel?: string
  tickets?: UserItemTickets
  stime?: DateInput
  etime?: DateInput
}

/** The id of the new record. Fails when it cannot be written or the work is there already. */
export async function addUserItem(
  database: Database,
  item: NewUserItem,
  itemRef = '',
  feedRef = '',
): Promise<string> {
  if (!canWriteToDatabase()) throw new SyncFailed()
  const owner = await ownerOf(database)
  // A search hit's own members say nothing about the work.
  const {
    id: _hitId,
    isLocal,
    distance,
    did: sourceId,
    type,
    origin = '',
    image = '',
    status,
    thumb,
    channel,
    tickets,
    stime,
    etime,
    ...info
  } = item
  const id = uuid()
  const did = sourceId ? String(sourceId) : id
  const started = isoText(toMillis(stime))
  const finished = isoText(toMillis(etime))
  const row = convertUserItemToRecord({
    id,
    owner,
    did,
    type,
    origin,
    image: getLargeCoverImage(image),
    status,
    thumb,
    channel,
    tickets,
    stime: started,
    etime: finished,
    timeInfo: started ? [{ stime: started, etime: finished || null }] : [],
    info,
    itemRef,
    feedRef,
  })
  await database.write(async (writer, database) => {
    // Whoever adds has looked before, but two adds may run at once.
    const present = await findRecordsOf(database, { did, origin, type, tickets })
    if (present.length > 0) throw new StoreError(201, 'UserItem is Existed')
    await writer.insert('user_items', [row])
  })
  return id
}

type EditedItem = Pick<
  UserItem,
  'id' | 'image' | 'type' | 'origin' | 'title' | 'author' | 'pubdate'
> &
  Partial<Pick<UserItem, 'subtitle' | 'publisher' | 'translator' | 'desc'>> & {
    /** Empty takes the user's own cover away; absent leaves it. */
    customImage?: string
    extra?: UserItemExtra
  }

/** Writes the description of a work anew. */
export function updateUserItem(database: Database, item: EditedItem): Promise<void> {
  const { id, image, customImage, type, origin, title, author, pubdate, extra } = item
  const { subtitle = '', publisher = '', translator = '', desc = '' } = item
  return database.write((writer) =>
    writer.update('user_items', id, {
      image,
      custom_image: customImage,
      type,
      origin,
      title,
      subtitle,
      author,
      publisher,
      translator,
      pubdate,
      desc,
      extra,
    }),
  )
}

/** 201 while notes of the record exist, 202 while a list holds it, 200 done. */
export const deleteUserItemById = (database: Database, id: string): Promise<200 | 201 | 202> =>
  database.write(async (writer) => {
    const [referring] = await writer.all<{ notes: 0 | 1; lists: 0 | 1 }>(
      `SELECT
         EXISTS (SELECT 1 FROM feeds WHERE user_item_id = ? AND _status != 'deleted') AS notes,
         EXISTS (SELECT 1 FROM user_labels
                 WHERE items LIKE ? ESCAPE '\\' AND _status != 'deleted') AS lists`,
      [id, `%"${likeText(id)}"%`],
    )
    if (referring?.notes) return 201
    if (referring?.lists) return 202
    await writer.find('user_items', id)
    await writer.markDeleted('user_items', [id])
    return 200
  })

const DELETE_MESSAGES = {
  200: '删除成功',
  201: '请先删除该记录下的感想',
  202: '请先从关联榜单中移除',
}

/** Deletes a record to which nothing refers, and tells the user how it went. */
export async function deleteUserItem(database: Database, id: string): Promise<boolean> {
  try {
    const code = await deleteUserItemById(database, id)
    showMsg(DELETE_MESSAGES[code])
    return code === 200
  } catch (error) {
    console.warn('[deleteUserItem]:', error)
    showMsg(failureText(error, '删除失败，请重试'))
    return false
  }
}

/** Fills in the page count that a catalogue told, never over one that is there. */
export async function fillUserItemPageById(
  database: Database,
  id: string,
  pages: number,
): Promise<void> {
  const page = Math.floor(pages)
  if (!(page > 0 && Number.isFinite(page))) return
  await database.write(async (writer) => {
    const extra = readObject<UserItemExtra>((await writer.find('user_items', id)).extra)
    if (extra.localDetail || Number(extra.page) > 0) return
    await writer.update('user_items', id, { extra: { ...extra, page } })
  })
}

/** The same for the publisher. */
export async function fillUserItemPublisherById(
  database: Database,
  id: string,
  publisher: string,
): Promise<void> {
  await database.write(async (writer) => {
    const row = await writer.find('user_items', id)
    if (row.publisher || readObject<UserItemExtra>(row.extra).localDetail) return
    await writer.update('user_items', id, { publisher })
  })
}

export const setUserItemStatusById = (
  database: Database,
  id: string,
  status: ItemStatus,
): Promise<void> => database.write((writer) => writer.update('user_items', id, { status }))

/** Changes the rounds as they are in the store, so that quick changes follow one another. */
export function setUserItemTimeById(
  database: Database,
  id: string,
  change: ChangeRounds,
): Promise<void> {
  return database.write(async (writer) => {
    const row = await writer.find('user_items', id)
    const rounds = change(
      getRecordTimeInfo({
        stime: isoText(row.stime),
        etime: isoText(row.etime),
        timeInfo: readRounds(row.time_info),
      }),
    )
    await writer.update('user_items', id, roundColumns(rounds))
  })
}
