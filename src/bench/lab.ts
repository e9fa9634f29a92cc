import * as SQLite from 'expo-sqlite'
import { emptyRow, quoted, SCHEMA_STATEMENTS, syncedColumns } from '@/db/schema'
import { works } from './fixture'

const out: string[] = []
const log = (s: string) => {
  out.push(s)
  console.log(s)
}
async function time<T>(name: string, f: () => Promise<T>): Promise<T> {
  const t = performance.now()
  let worst = 0,
    last = t,
    on = true
  const ch = new MessageChannel()
  ch.port1.onmessage = () => {
    const n = performance.now()
    worst = Math.max(worst, n - last)
    last = n
    if (on) ch.port2.postMessage(0)
  }
  ch.port2.postMessage(0)
  const r = await f()
  on = false
  log(`${name}: ${(performance.now() - t).toFixed(1)} ms, longest ${worst.toFixed(1)}`)
  return r
}
export async function lab() {
  const rows = works(10000).map((r) => {
    const o: Record<string, unknown> = { ...emptyRow('user_items') }
    for (const [k, v] of Object.entries(r)) o[k] = typeof v === 'object' ? JSON.stringify(v) : v
    return o
  })
  log(`bytes per row ${JSON.stringify(rows).length / rows.length}`)
  const columns = [...syncedColumns('user_items'), '_status', '_changed']
  for (const pragmas of [
    '',
    'PRAGMA synchronous=NORMAL',
    'PRAGMA locking_mode=EXCLUSIVE; PRAGMA journal_mode=TRUNCATE; PRAGMA synchronous=NORMAL',
    'PRAGMA locking_mode=EXCLUSIVE; PRAGMA journal_mode=MEMORY; PRAGMA synchronous=NORMAL',
    'PRAGMA locking_mode=EXCLUSIVE; PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL',
    'PRAGMA cache_size=-32000',
  ]) {
    log(`--- ${pragmas}`)
    const name = `lab${Math.random()}.db`
    const db = await SQLite.openDatabaseAsync(name)
    if (pragmas) await db.execAsync(pragmas)
    log(
      JSON.stringify(await db.getAllAsync('PRAGMA journal_mode')) +
        JSON.stringify(await db.getAllAsync('select sqlite_version() v')) +
        JSON.stringify(await db.getAllAsync('PRAGMA page_size')) +
        JSON.stringify(await db.getAllAsync('PRAGMA cache_size')),
    )
    for (const s of SCHEMA_STATEMENTS) await db.execAsync(s)
    await time('insert values 500', async () => {
      await db.execAsync('BEGIN')
      for (let i = 0; i < rows.length; i += 500) {
        const b = rows.slice(i, i + 500)
        await db.runAsync(
          `INSERT INTO user_items (${columns.map(quoted)}) VALUES ${b.map(() => `(${columns.map(() => '?')})`)}`,
          b.flatMap((r) => columns.map((c) => r[c] as string)),
        )
      }
      await db.execAsync('COMMIT')
    })
    await db.execAsync('DELETE FROM user_items')
    await time('insert values 100', async () => {
      await db.execAsync('BEGIN')
      for (let i = 0; i < rows.length; i += 100) {
        const b = rows.slice(i, i + 100)
        await db.runAsync(
          `INSERT INTO user_items (${columns.map(quoted)}) VALUES ${b.map(() => `(${columns.map(() => '?')})`)}`,
          b.flatMap((r) => columns.map((c) => r[c] as string)),
        )
      }
      await db.execAsync('COMMIT')
    })
    await db.execAsync('DELETE FROM user_items')
    await time('insert json 500', async () => {
      await db.execAsync('BEGIN')
      for (let i = 0; i < rows.length; i += 500) {
        const b = rows.slice(i, i + 500)
        await db.runAsync(
          `INSERT INTO user_items (${columns.map(quoted)}) SELECT ${columns.map((_, k) => `value ->> ${k}`)} FROM json_each(?)`,
          [JSON.stringify(b.map((r) => columns.map((c) => r[c])))],
        )
      }
      await db.execAsync('COMMIT')
    })
    await time('select *', () => db.getAllAsync('SELECT * FROM user_items'))
    await time('select * again', () => db.getAllAsync('SELECT * FROM user_items'))
    await time('select * pages of 1000', async () => {
      for (let i = 0; i < 10; i++)
        await db.getAllAsync(
          `SELECT * FROM user_items WHERE rowid > ${i * 1000} ORDER BY rowid LIMIT 1000`,
        )
    })
    await time('select json array per row', () =>
      db.getAllAsync(`SELECT json_array(${columns.map(quoted)}) v FROM user_items`),
    )
    await time('select one json group', async () => {
      const [r] = await db.getAllAsync<{ v: string }>(
        `SELECT json_group_array(json_array(${columns.map(quoted)})) v FROM user_items`,
      )
      JSON.parse(r.v)
    })
    await time('select one json group by 1000', async () => {
      for (let i = 0; i < 10; i++) {
        const [r] = await db.getAllAsync<{ v: string }>(
          `SELECT json_group_array(json_array(${columns.map(quoted)})) v FROM user_items WHERE rowid > ${i * 1000} AND rowid <= ${i * 1000 + 1000}`,
        )
        JSON.parse(r.v)
      }
    })
    await time('select id', () => db.getAllAsync('SELECT id FROM user_items'))
    await time('select 5 cols', () =>
      db.getAllAsync('SELECT type,status,stime,etime,created_at FROM user_items'),
    )
    await time('count', () => db.getAllAsync('SELECT count(*) FROM user_items'))
    for (let i = 0; i < 3; i++)
      await time('update one row in tx', async () => {
        await db.runAsync('BEGIN IMMEDIATE')
        await db.runAsync(`UPDATE user_items SET title = ? WHERE id = ?`, [
          'x' + i,
          rows[50 + i].id as string,
        ])
        await db.runAsync('COMMIT')
      })
    for (let i = 0; i < 3; i++)
      await time('update one row exec', async () => {
        await db.execAsync(
          `BEGIN;UPDATE user_items SET title = 'y${i}' WHERE id = '${rows[90 + i].id}'; COMMIT`,
        )
      })
    await time('trivial select', () => db.getAllAsync('SELECT 1'))
    await time('trivial select', () => db.getAllAsync('SELECT 1'))
    await db.closeAsync()
    await SQLite.deleteDatabaseAsync(name)
  }
  ;(window as unknown as { result: string }).result = out.join('\n')
}
