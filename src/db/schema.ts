import type { ItemStatus, ItemType } from '@/types/item'
import type {
  FeedType,
  LabelOptions,
  LabelRef,
  NoteContent,
  TicketDetail,
  TicketSeat,
  TicketTime,
  TimeInfoRound,
  UserItemExtra,
  UserItemTickets,
  UserLabel,
} from '@/types/record'
import { normalizeUserItemExtra } from './item-extra'

/** V is what a row holds; for JSON columns what their text stands for. */
interface TextColumn {
  kind: 'text'
  default: string
}
interface NumberColumn<V extends number> {
  kind: 'integer' | 'real'
  default: V
}
interface JsonColumn<V> {
  kind: 'json'
  default: string
  /** Carries the type alone. */
  value?: V
  /** Brings a value into the form that readers expect, at every write. */
  prepare?(value: V): V
}
export type Column = TextColumn | NumberColumn<number> | JsonColumn<unknown>

const text = (): TextColumn => ({ kind: 'text', default: '' })
const integer = <V extends number>(value: V): NumberColumn<V> => ({
  kind: 'integer',
  default: value,
})
const number = (): NumberColumn<number> => integer(0)
const real = (value: number): NumberColumn<number> => ({ kind: 'real', default: value })
const list = <V>(): JsonColumn<V[]> => ({ kind: 'json', default: '[]' })
const object = <V extends object>(): JsonColumn<V> => ({ kind: 'json', default: '{}' })
const content: JsonColumn<NoteContent> = { kind: 'json', default: '""' }

/**
 * The tables that synchronise; what their columns mean stands with the plain forms in `types/record`.
 * Each has those of `CommonColumns` besides.
 */
const TABLES = {
  user_items: {
    owner: text(),
    did: text(),
    origin: text(),
    type: integer<ItemType>(1),
    status: integer<ItemStatus>(0),
    title: text(),
    subtitle: text(),
    author: list<string>(),
    publisher: text(),
    translator: text(),
    pubdate: text(),
    desc: text(),
    image: text(),
    custom_image: text(),
    extra: { ...object<UserItemExtra>(), prepare: normalizeUserItemExtra },
    info: object<Record<string, unknown>>(),
    stime: number(),
    etime: number(),
    time_info: list<TimeInfoRound>(),
    thumb: real(-1),
    channel: text(),
    label_info: list<LabelRef>(),
    tickets: object<UserItemTickets>(),
    item_ref: text(),
    feed_ref: text(),
    influence: number(),
  },
  feeds: {
    owner: text(),
    user_item_id: text(),
    content: text(),
    content_json: content,
    feed_type: integer<FeedType>(0),
    label_info: list<LabelRef>(),
    likes_count: number(),
    comments_count: number(),
    is_liked: number(),
    is_recommend: number(),
    feed_time: number(),
  },
  tickets: {
    owner: text(),
    user_item_id: text(),
    type: integer<ItemType>(1),
    info: object<TicketSeat>(),
    detail: object<TicketDetail>(),
    ticket_time: object<TicketTime>(),
  },
  user_labels: {
    owner: text(),
    content: text(),
    label: text(),
    options: object<LabelOptions>(),
    items: list<UserLabel['items'][number]>(),
  },
} as const satisfies Record<string, Record<string, Column>>

export type TableName = keyof typeof TABLES

export const TABLE_NAMES = Object.keys(TABLES) as TableName[]

/** A row that is held back is too large for the server; it waits for a change that makes it smaller. */
export type RowStatus = 'synced' | 'created' | 'updated' | 'deleted' | 'held'

interface CommonColumns {
  id: string
  /** Milliseconds. */
  created_at: number
  updated_at: number
  _status: RowStatus
  /** The columns changed since the last sync, joined with ",". */
  _changed: string
  /** What the changed ones of `MERGED_COLUMNS` held at the last sync, by their names. */
  _base: string
}

type Columns<T extends TableName> = (typeof TABLES)[T]
type Stored<C> = C extends NumberColumn<infer V> ? V : string
type Parsed<C> = C extends JsonColumn<infer V> ? V : Stored<C>

/** A row as it is stored; JSON columns hold text. */
export type Row<T extends TableName> = {
  -readonly [C in keyof Columns<T>]: Stored<Columns<T>[C]>
} & CommonColumns

/** What the app writes into a row; JSON columns take their values. */
export type Values<T extends TableName> = {
  -readonly [C in keyof Columns<T>]: Parsed<Columns<T>[C]>
} & Omit<CommonColumns, '_status' | '_changed' | '_base'>

/** For the query builder. */
export type Tables = { [T in TableName]: Row<T> }

export const columnsOf = (table: TableName): Record<string, Column> => TABLES[table]

/**
 * What a sync merges part by part: lists and objects inside a row, and the texts of notes. How, says
 * `sync/merge-row`. Of all others the value from here counts when both sides have changed it.
 */
export const MERGED_COLUMNS: Record<TableName, readonly string[]> = {
  user_items: ['time_info', 'label_info', 'channel', 'extra', 'tickets'],
  feeds: ['label_info', 'content', 'content_json'],
  tickets: ['info', 'detail', 'ticket_time'],
  user_labels: ['items', 'options'],
}

export const BASE_COLUMN: Column = { kind: 'json', default: '{}' }

/** A new row: every column has a value. */
export function emptyRow<T extends TableName>(table: T): Row<T> {
  const columns = Object.entries(columnsOf(table)).map(([name, column]) => [name, column.default])
  return {
    ...Object.fromEntries(columns),
    id: '',
    created_at: 0,
    updated_at: 0,
    _status: 'created',
    _changed: '',
    _base: BASE_COLUMN.default,
  } as Row<T>
}

/** In the order in which rows are written and read. */
export const columnNames = (table: TableName): string[] => Object.keys(emptyRow(table))

/** None on the owner, to whom nearly all rows belong: the engine would prefer it to the useful ones. */
const INDEXES: Record<TableName, string[]> = {
  user_items: ['did', 'created_at', '_status'],
  feeds: ['user_item_id', 'created_at', 'feed_time', '_status'],
  tickets: ['user_item_id', '_status'],
  user_labels: ['_status'],
}

/** "desc" is a word of SQL, so every name is quoted. */
export const quoted = (name: string): string => `"${name}"`

const SQL_TYPES: Record<Column['kind'], string> = {
  text: 'TEXT',
  json: 'TEXT',
  integer: 'INTEGER',
  real: 'REAL',
}

export const columnDefinition = (name: string, { kind, default: value }: Column): string =>
  `${quoted(name)} ${SQL_TYPES[kind]} NOT NULL DEFAULT ${typeof value === 'string' ? `'${value}'` : value}`

function tableStatements(table: TableName): string[] {
  const columns = Object.entries(columnsOf(table)).map(([name, column]) =>
    columnDefinition(name, column),
  )
  return [
    `CREATE TABLE IF NOT EXISTS ${table} (id TEXT NOT NULL PRIMARY KEY, ${columns.join(', ')}, ` +
      `created_at INTEGER NOT NULL DEFAULT 0, updated_at INTEGER NOT NULL DEFAULT 0, ` +
      `_status TEXT NOT NULL DEFAULT 'created', _changed TEXT NOT NULL DEFAULT '', ` +
      `${columnDefinition('_base', BASE_COLUMN)})`,
    ...INDEXES[table].map(
      (column) => `CREATE INDEX IF NOT EXISTS ${table}_${column} ON ${table} (${quoted(column)})`,
    ),
  ]
}

export const SCHEMA_STATEMENTS: string[] = [
  ...TABLE_NAMES.flatMap(tableStatements),
  'CREATE TABLE IF NOT EXISTS key_values (key TEXT NOT NULL PRIMARY KEY, value TEXT NOT NULL)',
]
