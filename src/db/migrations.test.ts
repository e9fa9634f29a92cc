import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { Database as File } from 'node-sqlite3-wasm'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setSqliteFolder } from '@/platform/sqlite.node'
import { initDataBase } from './init'
import { SCHEMA_VERSION } from './migrations'

let folder = ''
const path = () => join(folder, 'NmData.db')

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'nomra-db-'))
  setSqliteFolder(folder)
})
afterEach(() => {
  setSqliteFolder('')
  rmSync(folder, { recursive: true })
})

const older = (...statements: string[]) => {
  const file = new File(path())
  for (const statement of statements) file.run(statement)
  file.close()
}

test('an older file gets the columns and tables that it lacks and keeps its rows', async () => {
  older(
    `CREATE TABLE user_items (id TEXT PRIMARY KEY, owner TEXT, title TEXT,
      created_at INTEGER, updated_at INTEGER, _status TEXT, _changed TEXT)`,
    "INSERT INTO user_items VALUES ('a', 'me', 'Old', 5, 6, 'synced', '')",
    'PRAGMA user_version = 3',
  )
  for (const opening of ['first', 'second']) {
    const { database } = await initDataBase()
    const item = await database.get('user_items').find('a')
    expect([opening, item.title, item.timeInfo, item.thumb]).toEqual([opening, 'Old', [], -1])
    expect(await database.get('feeds').query().count()).toBe(0)
    expect(await database.raw('PRAGMA user_version')).toEqual([{ user_version: SCHEMA_VERSION }])
    await database.close()
  }
})

test('a file of a newer version is left alone', async () => {
  older('CREATE TABLE later (id TEXT)', `PRAGMA user_version = ${SCHEMA_VERSION + 1}`)
  await expect(initDataBase()).rejects.toThrow('newer version')
  expect(readdirSync(folder)).toEqual(['NmData.db'])
})

test.each([
  ['no database at all', 0],
  ['damaged far inside', 40_000],
])('a file that is %s is kept under another name, and the record starts empty', async (_, from) => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { database: before } = await initDataBase()
  const items = Array.from({ length: 200 }, (_, n) => ({
    id: `${n}`,
    owner: 'me',
    desc: 'long '.repeat(99),
  }))
  await before.write((writer) => writer.insert('user_items', items))
  await before.close()
  writeFileSync(path(), readFileSync(path()).fill(7, from))
  const { database, setAside } = await initDataBase()
  expect(await database.get('user_items').query().count()).toBe(0)
  await database.close()
  expect(readdirSync(folder).sort()).toEqual([`${setAside}.db`, 'NmData.db'].sort())
})
