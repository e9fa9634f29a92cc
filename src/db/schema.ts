type ColumnKind = 'text' | 'integer' | 'real' | 'json'

interface Column {
  kind: ColumnKind
  default: string | number
}

const text = (value = ''): Column => ({ kind: 'text', default: value })
const integer = (value = 0): Column => ({ kind: 'integer', default: value })
const real = (value: number): Column => ({ kind: 'real', default: value })
const json = (value: string): Column => ({ kind: 'json', default: value })

/** The tables that synchronise. Each has besides: id, created_at, updated_at, _status, _changed. */
export const TABLES = {
  user_items: {
    owner: text(),
    did: text(),
    origin: text(),
    type: integer(),
    status: integer(),
    title: text(),
    subtitle: text(),
    author: json('[]'),
    publisher: text(),
    translator: text(),
    pubdate: text(),
    desc: text(),
    image: text(),
    custom_image: text(),
    extra: json('{}'),
    info: json('{}'),
    stime: integer(),
    etime: integer(),
    time_info: json('[]'),
    thumb: real(-1),
    channel: text(),
    label_info: json('[]'),
    tickets: json('{}'),
    item_ref: text(),
    feed_ref: text(),
    influence: integer(),
  },
  feeds: {
    owner: text(),
    user_item_id: text(),
    content: text(),
    content_json: json('""'),
    feed_type: integer(),
    label_info: json('[]'),
    likes_count: integer(),
    comments_count: integer(),
    is_liked: integer(),
    is_recommend: integer(),
    feed_time: integer(),
  },
  tickets: {
    owner: text(),
    user_item_id: text(),
    type: integer(),
    info: json('{}'),
    detail: json('{}'),
    ticket_time: json('{}'),
  },
  user_labels: {
    owner: text(),
    content: text(),
    label: text(),
    options: json('{}'),
    items: json('[]'),
  },
} as const satisfies Record<string, Record<string, Column>>

export type TableName = keyof typeof TABLES

export const TABLE_NAMES = Object.keys(TABLES) as TableName[]

export type RowStatus = 'synced' | 'created' | 'updated' | 'deleted'

interface CommonColumns {
  id: string
  /** Milliseconds. */
  created_at: number
  updated_at: number
  _status: RowStatus
  /** The columns changed since the last sync, joined with ",". */
  _changed: string
}

type ColumnValue<C> = C extends { kind: 'integer' | 'real' } ? number : string

/** A row as it is stored; JSON columns hold text. */
export type Row<T extends TableName> = {
  -readonly [C in keyof (typeof TABLES)[T]]: ColumnValue<(typeof TABLES)[T][C]>
} & CommonColumns

/** For the query builder. */
export type Tables = { [T in TableName]: Row<T> }

export const columnsOf = (table: TableName): Record<string, Column> => TABLES[table]

/** What the other side of a sync gets to see of a row, in the order of the inserts. */
export const syncedColumns = (table: TableName): string[] => [
  'id',
  ...Object.keys(TABLES[table]),
  'created_at',
  'updated_at',
]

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
  } as Row<T>
}

const INDEXES: Record<TableName, string[]> = {
  user_items: ['owner', 'did', 'origin', 'stime', 'etime', 'created_at', '_status'],
  feeds: ['owner', 'user_item_id', 'created_at', 'feed_time', '_status'],
  tickets: ['owner', 'user_item_id', '_status'],
  user_labels: ['owner', '_status'],
}

/** "desc" is a word of SQL, so every name is quoted. */
export const quoted = (name: string): string => `"${name}"`

const SQL_TYPES: Record<ColumnKind, string> = {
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
      `_status TEXT NOT NULL DEFAULT 'created', _changed TEXT NOT NULL DEFAULT '')`,
    ...INDEXES[table].map(
      (column) => `CREATE INDEX IF NOT EXISTS ${table}_${column} ON ${table} (${quoted(column)})`,
    ),
  ]
}

export const SCHEMA_STATEMENTS: string[] = [
  ...TABLE_NAMES.flatMap(tableStatements),
  'CREATE TABLE IF NOT EXISTS key_values (key TEXT NOT NULL PRIMARY KEY, value TEXT NOT NULL)',
]
