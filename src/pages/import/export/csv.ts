/*
 * Turns a user's works into one CSV file in the documents folder, and finds the latest such file
 * again. `exportCsv` fetches the records and the number of notes for each, joins the two one work
 * at a time, and sends them through the column table to text, then to UTF-16 bytes, then to disk.
 * Headings and rows are both made from that table, so they can't drift apart. Earlier exports are
 * removed last, once the new file is in its place.
 */
import { COMMON } from '@/constants/common'
import { convertRecordToUserItem } from '@/db/conversions'
import type { Database } from '@/db/database'
import { type TextKey, t } from '@/i18n/i18n'
import { files } from '@/platform/files'
import type { UserItemWithInfo } from '@/types/record'
import { CSV_FILE_PREFIX, findCsvExports, partOfExport } from '@/utils/csv-exports'
import { type DateInput, formatDateKey, toMillis } from '@/utils/days'
import { getImageUrl } from '@/utils/images'
import { textOf } from '@/utils/text'
import { resolveThumb } from '@/utils/thumb'
import { createPauses } from '@/utils/timing'

type ExportedItem = UserItemWithInfo & { feedCount?: number }

interface Column {
  header: TextKey
  value: (item: ExportedItem) => string | number | null | undefined
}

const TYPES: Partial<Record<number, TextKey>> = {
  [COMMON.BOOK]: 'tab_book',
  [COMMON.MOVIE]: 'tab_movie',
  [COMMON.SOUND]: 'tab_sound',
  [COMMON.SHOW]: 'tab_show',
  [COMMON.ENTERTAINMENT]: 'tab_entertainment',
}

const STATUSES: Partial<Record<number, TextKey>> = {
  [-1]: 'record_giveup',
  1: 'record_archive',
}

/** Ten thousand works have some fifty thousand dates. */
function dateOf(date: DateInput): string {
  // A time that comes out as zero or NaN counts as no date and leaves the text empty, which the
  // callers rely on for their fallbacks.
  const time = toMillis(date)
  return time ? formatDateKey(time) : ''
}

/**
 * A missing end reads as ongoing, while a missing start stays blank. A round begun on 2024-05-01
 * and still open, followed by one with only an end, gives `2024-05-01~至今; ~2024-04-30` in Chinese.
 */
const periods = ({ timeInfo }: ExportedItem): string =>
  timeInfo
    .map(({ stime, etime }) => `${dateOf(stime)}~${dateOf(etime) || t('csv_ongoing')}`)
    .join('; ')

/**
 * The order here is the order in the file. The test picks cells by position, 7 to 12 and 21, so a
 * column put in before those shifts them.
 */
const COLUMNS: readonly Column[] = [
  { header: 'csv_h_title', value: ({ info, title }) => textOf(info.title) || title },
  { header: 'csv_h_subtitle', value: ({ subtitle }) => subtitle },
  { header: 'csv_h_author', value: ({ author }) => author.filter(Boolean).join('、') },
  { header: 'csv_h_publisher', value: ({ publisher }) => publisher },
  { header: 'csv_h_translator', value: ({ translator }) => translator },
  { header: 'csv_h_pubdate', value: ({ pubdate }) => pubdate },
  {
    header: 'csv_h_type',
    value({ type }) {
      // A type without a name gives undefined, which `escapeCell` turns into an empty cell.
      const name = TYPES[type]
      return name && t(name)
    },
  },
  { header: 'csv_h_status', value: ({ status }) => t(STATUSES[status] ?? 'csv_status_normal') },
  { header: 'csv_h_rating', value: ({ thumb }) => resolveThumb(thumb) },
  {
    header: 'csv_h_stime',
    // The first round counts; the work's own start is used only when that round is absent or has
    // no date.
    value: ({ timeInfo, stime }) => dateOf(timeInfo[0]?.stime) || dateOf(stime),
  },
  {
    header: 'csv_h_etime',
    // Ends of later rounds aren't looked at here; they appear only among all periods.
    value: ({ timeInfo, etime }) => dateOf(timeInfo[0]?.etime) || dateOf(etime),
  },
  { header: 'csv_h_rounds', value: ({ timeInfo }) => timeInfo.length },
  { header: 'csv_h_all_periods', value: periods },
  {
    header: 'csv_h_labels',
    value: ({ labelInfo }) =>
      labelInfo
        .map(({ content }) => content)
        .filter(Boolean)
        .join('、'),
  },
  { header: 'csv_h_origin', value: ({ origin }) => origin },
  { header: 'csv_h_channel', value: ({ channel }) => channel },
  { header: 'csv_h_cover', value: getImageUrl },
  { header: 'csv_h_desc', value: ({ info }) => textOf(info.desc) },
  { header: 'csv_h_pages', value: ({ info }) => textOf(info.page) },
  { header: 'csv_h_duration', value: ({ info }) => textOf(info.duration) },
  { header: 'csv_h_episodes', value: ({ info }) => textOf(info.episodes) },
  { header: 'csv_h_feed_count', value: ({ feedCount }) => feedCount ?? 0 },
  { header: 'csv_h_created_at', value: ({ createdAt }) => dateOf(createdAt) },
  { header: 'csv_h_id', value: ({ id }) => id },
]

export function escapeCell(value: string | number | null | undefined): string {
  // Each work has to stay on one line. The pair `\r\n` comes first in the pattern so that it
  // becomes one space, not two.
  const text = String(value ?? '').replace(/\r\n|\r|\n/g, ' ')
  // Quotes are put around a cell only when it holds a comma or a quote, and inner quotes are
  // doubled: `say "a"` becomes `"say ""a"""`.
  return /[",]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text
}

/** Takes the works one by one, so that they can be made as they are needed. */
async function generateCsv(items: Iterable<ExportedItem>): Promise<string> {
  const pause = createPauses()
  const lines = [COLUMNS.map(({ header }) => escapeCell(t(header))).join(',')]
  for (const item of items) {
    lines.push(COLUMNS.map(({ value }) => escapeCell(value(item))).join(','))
    await pause()
  }
  return lines.join('\n')
}

/**
 * Code units encoded between two pauses: a text of 250,000 goes in three pieces.
 */
const PIECE = 100_000

/** With the mark by which spreadsheets know the encoding. */
async function encodeUtf16le(text: string): Promise<Uint8Array<ArrayBuffer>> {
  const pause = createPauses()
  // Two bytes for the mark and two for each code unit, so `abc` takes eight.
  const bytes = new Uint8Array(2 + 2 * text.length)
  bytes.set([0xff, 0xfe])
  for (let start = 0; start < text.length; start += PIECE) {
    const end = Math.min(start + PIECE, text.length)
    for (let i = start; i < end; i += 1) {
      const unit = text.charCodeAt(i)
      // Low byte first, to match the mark: 放, U+653E, is written as 3E 65. Characters made of two
      // units need no care, as both halves are written in their order.
      bytes[2 + 2 * i] = unit & 0xff
      bytes[3 + 2 * i] = unit >> 8
    }
    await pause()
  }
  return bytes
}

/**
 * One grouped query instead of one for each work. Notes marked deleted are left out, and a work
 * without notes has no row here, which is why its column falls back to 0.
 */
async function fetchFeedCounts(database: Database, uid: string): Promise<Map<string, number>> {
  const rows = await database.raw<{ id: string; count: number }>(
    `SELECT user_item_id AS id, count(*) AS count FROM feeds
     WHERE owner = ? AND _status != 'deleted' GROUP BY user_item_id`,
    [uid],
  )
  return new Map(rows.map(({ id, count }) => [id, count]))
}

/** Writes the whole record into a file, which takes the place of earlier ones; answers its path. */
export async function exportCsv(database: Database, uid: string): Promise<string> {
  const records = await database
    .get('user_items')
    .query((query) => query.where('owner', '=', uid))
    .fetch()
  const counts = await fetchFeedCounts(database, uid)
  // A work is converted only when `generateCsv` asks for the next one, so the converted copies
  // needn't all exist at once.
  function* items(): Iterable<ExportedItem> {
    for (const record of records) {
      yield { ...convertRecordToUserItem(record), feedCount: counts.get(record.id) }
    }
  }
  const content = await encodeUtf16le(await generateCsv(items()))

  // Earlier exports stay until this one is whole.
  const name = `${CSV_FILE_PREFIX}${formatDateKey(Date.now())}.csv`
  const path = files.documents + name
  // The name goes by the day, so a second export on the same day ends up under the same name as
  // the first.
  const part = partOfExport(name)
  await files.write(part, content)
  // If the write before this throws, nothing has been moved or removed, and `findLatestExport`
  // still answers with the earlier file.
  await files.move(part, path)
  for (const earlier of await findCsvExports()) {
    // The new file is found along with the earlier ones, so it has to be spared by name.
    if (earlier.name !== name) await files.remove(earlier.path)
  }
  return path
}

interface LatestExport {
  uri: string
  modificationTime: number
}

export async function findLatestExport(): Promise<LatestExport | null> {
  let latest: LatestExport | null = null
  for (const { path, modified } of await findCsvExports()) {
    if (!latest || modified > latest.modificationTime) {
      latest = { uri: path, modificationTime: modified }
    }
  }
  return latest
}
