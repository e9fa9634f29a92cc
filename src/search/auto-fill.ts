import { COMMON } from '@/constants/common'
import type { Database } from '@/db/database'
import { UserItems } from '@/db/models/user-items'
import type { ItemType } from '@/types/item'
import type { UserItemExtra } from '@/types/record'
import type { CatalogueDetail, Work } from '@/types/search'
import { isSameNumber } from '@/utils/same-work'
import {
  hasMeaningfulDetail,
  isEmpty,
  readCount,
  readDetail,
  resolveExactOrigin,
} from '@/works/work-detail'

/** The catalogues whose details may fill a record, and for which types. */
const TYPES_BY_ORIGIN: ReadonlyMap<string, readonly ItemType[]> = new Map([
  ['douban', [COMMON.BOOK, COMMON.MOVIE]],
  ['tmdb', [COMMON.MOVIE]],
  ['bangumi', [COMMON.BOOK, COMMON.MOVIE, COMMON.SOUND, COMMON.ENTERTAINMENT]],
  ['letterboxd', [COMMON.MOVIE]],
  ['hongguo', [COMMON.MOVIE]],
  ['jinjiang', [COMMON.BOOK]],
  ['changpei', [COMMON.BOOK]],
  ['applepodcast', [COMMON.SOUND]],
])

const NO_ID = /^(?:0+|null|undefined|NaN)?$/i

const isId = (did: Work['did']): boolean =>
  typeof did === 'number' ? Number.isSafeInteger(did) && did >= 1 : !NO_ID.test(did?.trim() ?? '')

const isTmdbId = (id: unknown): boolean =>
  /^[1-9]\d*$/.test(String(id)) && Number.isSafeInteger(Number(id))

/** Whether the work has a catalogue that can fill what its record lacks. */
export function canAutoFillDetail(item: Work & { uid?: string }, uid: string): boolean {
  const origin = resolveExactOrigin(item)
  if (!item.type || !TYPES_BY_ORIGIN.get(origin)?.includes(item.type)) return false
  if ([item.owner, item.uid, uid].includes(origin)) return false
  return isId(item.did) && (origin !== 'letterboxd' || isTmdbId(item.extra?.letterboxd?.tmdbId))
}

/** The columns to set on a record; `extra` is the whole new object. */
interface DetailPatch {
  patch: {
    desc?: string
    subtitle?: string
    author?: string[]
    publisher?: string
    translator?: string
    pubdate?: string
    image?: string
    extra?: UserItemExtra
    origin?: string
  }
  /** What is filled, such as "desc" or "extra.page". */
  updatedFields: string[]
  updatedCount: number
}

const hasCount = (value: unknown): boolean => Number(value) > 0 || readCount(value) > 0

/** The found values that say something where the record says nothing. */
function missing<T extends object>(
  found: T,
  current: { [name: string]: unknown },
  kept: readonly string[],
): Partial<T> {
  const left: Partial<T> = { ...found }
  for (const name in left) {
    const value = left[name]
    const has = typeof value === 'number' ? hasCount(current[name]) : !isEmpty(current[name])
    if (has || isEmpty(value) || kept.includes(name)) delete left[name]
  }
  return left
}

/** What the detail can fill of a record, without touching what the record has or the user chose. */
export function missingDetail(record: Work, detail: CatalogueDetail): DetailPatch {
  const { desc, subtitle, author, publisher, translator, pubdate, image, extra = {} } = record
  const current = { desc, subtitle, author, publisher, translator, pubdate, image }
  const found = readDetail(detail, record.type === COMMON.BOOK)
  const columns = missing(found.columns, current, [
    ...(isEmpty(record.customImage) ? [] : ['image']),
    ...(extra.pubdateEdited ? ['pubdate'] : []),
  ])
  // Older records hold the page count as `pages`.
  const members = missing(found.extra, extra, hasCount(extra.pages) ? ['page'] : [])
  const names = Object.keys(members)

  const patch: DetailPatch['patch'] = { ...columns }
  if (names.length > 0) patch.extra = { ...extra, ...members }
  const unnamed = !record.origin?.trim() && resolveExactOrigin(record) === 'douban'
  if (unnamed && hasMeaningfulDetail(detail, record)) patch.origin = 'douban'
  const updatedFields = [...Object.keys(columns), ...names.map((name) => `extra.${name}`)]
  return { patch, updatedFields, updatedCount: updatedFields.length }
}

const hasSameSource = (record: UserItems, item: Work): boolean =>
  isSameNumber(record, item) &&
  resolveExactOrigin(record) === resolveExactOrigin(item) &&
  record.type === item.type &&
  (record.origin !== 'letterboxd' ||
    record.extra.letterboxd?.tmdbId === item.extra?.letterboxd?.tmdbId)

/** Fills the empty fields of a record. Fails when the record has become another work meanwhile. */
export async function autoFillUserItemDetail(
  database: Database,
  item: Work & { id: string },
  detail: CatalogueDetail,
  uid: string,
): Promise<Pick<DetailPatch, 'updatedCount' | 'updatedFields'>> {
  const plan = (record: UserItems): DetailPatch => {
    if (!hasSameSource(record, item) || !canAutoFillDetail(record, uid)) {
      throw new Error('Detail source changed')
    }
    return missingDetail(record, detail)
  }
  const isNothing = ({ patch }: DetailPatch) => Object.keys(patch).length === 0

  const first = plan(await database.get('user_items').find(item.id))
  if (isNothing(first)) return { updatedCount: 0, updatedFields: [] }
  return database.write(async (writer, database) => {
    // A sync or another screen may have changed the record since.
    const now = plan(new UserItems(database, await writer.find('user_items', item.id)))
    if (!isNothing(now)) await writer.update('user_items', item.id, now.patch)
    return { updatedCount: now.updatedCount, updatedFields: now.updatedFields }
  })
}
