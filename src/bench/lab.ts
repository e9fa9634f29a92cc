/*
 * Times bulk inserts, reads and small updates on throwaway SQLite databases, one for each of four
 * journal setups, three rounds over. The steps go through `time`, which adds their figures to two
 * module-wide maps under the step's name, so that repeats gather in one list. Within a database
 * the order matters: an insert needs an emptied table, and the reads and updates work on the rows
 * that the last insert left. At the end the lists become one line of text a name on
 * `window.result`.
 */
import * as SQLite from 'expo-sqlite'
import { emptyRow, quoted, SCHEMA_STATEMENTS, syncedColumns } from '@/db/schema'
import { works } from './fixture'

/**
 * The paged reads below cover ten pages of 1000, so they see the whole table up to n=10000. The
 * updates pick rows 90 to 94, so n must be at least 95.
 */
const N = Number(new URLSearchParams(location.search).get('n') ?? 10000)
const times = new Map<string, number[]>()
const longest = new Map<string, number[]>()
/**
 * Runs the step once while a message channel keeps posting to itself. The messages can arrive when
 * the main thread is free, so a gap between two of them shows how long it was held: arrivals at 0,
 * 1 and 41 ms give a worst of 40.
 */
async function time<T>(name: string, f: () => Promise<T>): Promise<T> {
  const t = performance.now()
  let worst = 0, last = t, on = true
  const ch = new MessageChannel()
  // Posting the next message from the handler keeps the chain going; once `on` is false, the
  // message already under way is the last.
  ch.port1.onmessage = () => { const n = performance.now(); worst = Math.max(worst, n - last); last = n; if (on) ch.port2.postMessage(0) }
  ch.port2.postMessage(0)
  const r = await f()
  on = false
  const d = performance.now() - t
  times.set(name, [...(times.get(name) ?? []), d])
  longest.set(name, [...(longest.get(name) ?? []), worst])
  return r
}
export async function lab() {
  const rows = works(N).map((r) => {
    // The defaults go in first, so a field that the work lacks still has a value for its column.
    const o: Record<string, unknown> = { ...emptyRow('user_items') }
    for (const [k, v] of Object.entries(r)) o[k] = typeof v === 'object' ? JSON.stringify(v) : v
    return o
  })
  // This one order names the columns of the inserts and gives the places of the values, and the
  // array read below turns places back into names by it.
  const columns = [...syncedColumns('user_items'), '_status', '_changed']
  // The key becomes the prefix of the steps' names. `delete` sets just the cache, so its journal,
  // locking and syncing stay as the database opens with.
  const modes: Record<string, string> = {
    delete: 'PRAGMA cache_size=-32000',
    truncate: 'PRAGMA locking_mode=EXCLUSIVE; PRAGMA journal_mode=TRUNCATE; PRAGMA synchronous=NORMAL; PRAGMA cache_size=-32000',
    persist: 'PRAGMA locking_mode=EXCLUSIVE; PRAGMA journal_mode=PERSIST; PRAGMA synchronous=NORMAL; PRAGMA cache_size=-32000',
    wal: 'PRAGMA locking_mode=EXCLUSIVE; PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL; PRAGMA cache_size=-32000',
  }
  // Rounds are the outer loop, so the modes take turns and a slow spell of the machine does not
  // fall on one of them alone.
  for (let round = 0; round < 3; round++) for (const [mode, pragmas] of Object.entries(modes)) {
    const name = `lab${Math.random()}.db`
    const db = await SQLite.openDatabaseAsync(name)
    await db.execAsync(pragmas)
    for (const s of SCHEMA_STATEMENTS) await db.execAsync(s)
    // Returns the step instead of running it, so building the SQL and the values counts in its
    // time. One transaction holds all batches: 10000 rows by 500 are 20 statements and one commit.
    const viaValues = (size: number) => async () => {
      await db.execAsync('BEGIN')
      for (let i = 0; i < rows.length; i += size) {
        const b = rows.slice(i, i + size)
        // Arrays in a template are joined by commas, so two rows of two columns give `VALUES
        // (?,?),(?,?)`. The bound values are rows times columns, which SQLite limits; larger
        // batches come up against that first.
        await db.runAsync(`INSERT INTO user_items (${columns.map(quoted)}) VALUES ${b.map(() => `(${columns.map(() => '?')})`)}`, b.flatMap((r) => columns.map((c) => r[c] as string)))
      }
      await db.execAsync('COMMIT')
    }
    const viaJson = (size: number) => async () => {
      await db.execAsync('BEGIN')
      for (let i = 0; i < rows.length; i += size) {
        const b = rows.slice(i, i + size)
        // Binds a single text however many rows there are. From `[["a",1],["b",2]]`, `json_each`
        // makes two rows, and `value ->> 0` takes "a" and "b" as the first column.
        await db.runAsync(`INSERT INTO user_items (${columns.map(quoted)}) SELECT ${columns.map((_, k) => `value ->> ${k}`)} FROM json_each(?)`, [JSON.stringify(b.map((r) => columns.map((c) => r[c])))])
      }
      await db.execAsync('COMMIT')
    }
    await time(`${mode} insert values 500`, viaValues(500))
    // Emptied outside the timed step, or the same ids would be inserted a second time.
    await db.execAsync('DELETE FROM user_items')
    await time(`${mode} insert json 500`, viaJson(500))
    if (mode === 'wal') {
      await db.execAsync('DELETE FROM user_items')
      await time('insert json 100', viaJson(100))
      await db.execAsync('DELETE FROM user_items')
      await time('insert json 2000', viaJson(2000))
      await time('select * ', () => db.getAllAsync('SELECT * FROM user_items'))
      await time('select * pages', async () => { for (let i = 0; i < 10; i++) await db.getAllAsync(`SELECT * FROM user_items WHERE rowid > ${i * 1000} ORDER BY rowid LIMIT 1000`) })
      // The page is bounded by rowid at both ends, as the aggregate yields one row and a LIMIT
      // would apply to that row, not to those gathered. For i = 3 it takes 3001 to 4000.
      await time('json arrays pages+objects', async () => { for (let i = 0; i < 10; i++) { const [r] = await db.getAllAsync<{ v: string }>(`SELECT json_group_array(json_array(${columns.map(quoted)})) v FROM user_items WHERE rowid > ${i * 1000} AND rowid <= ${i * 1000 + 1000}`)
        const list = JSON.parse(r.v) as unknown[][]
        list.map((a) => { const o: Record<string, unknown> = {}; for (let k = 0; k < columns.length; k++) o[columns[k]] = a[k]; return o }) } })
      await time('json objects pages', async () => { for (let i = 0; i < 10; i++) { const [r] = await db.getAllAsync<{ v: string }>(`SELECT json_group_array(json_object(${columns.map((c) => `'${c}',"${c}"`)})) v FROM user_items WHERE rowid > ${i * 1000} AND rowid <= ${i * 1000 + 1000}`); JSON.parse(r.v) } })
      // Here the LIMIT can stand, since the subquery applies it before the rows are gathered.
      await time('json objects pages from subquery', async () => { for (let i = 0; i < 10; i++) { const [r] = await db.getAllAsync<{ v: string }>(`SELECT json_group_array(json_object(${columns.map((c) => `'${c}',"${c}"`)})) v FROM (SELECT * FROM user_items WHERE rowid > ${i * 1000} ORDER BY rowid LIMIT 1000)`); JSON.parse(r.v) } })
      await time('json objects whole', async () => { const [r] = await db.getAllAsync<{ v: string }>(`SELECT json_group_array(json_object(${columns.map((c) => `'${c}',"${c}"`)})) v FROM user_items`); JSON.parse(r.v) })
      await time('5 cols', () => db.getAllAsync('SELECT type,status,stime,etime,created_at FROM user_items'))
      await time('5 cols json', async () => { const [r] = await db.getAllAsync<{ v: string }>('SELECT json_group_array(json_array(type,status,stime,etime,created_at)) v FROM user_items'); JSON.parse(r.v) })
      // The cost of a call that does next to nothing, to hold the other figures against.
      await time('trivial', () => db.getAllAsync('SELECT 1'))
    }
    for (let i = 0; i < 5; i++) {
      // The same kind of change as the next step, but in three awaited calls instead of one.
      await time(`${mode} update in tx of 3`, async () => {
        await db.execAsync('BEGIN IMMEDIATE')
        await db.runAsync(`UPDATE user_items SET title = ? WHERE id = ?`, [`x${i}`, rows[50 + i].id as string])
        await db.execAsync('COMMIT')
      })
      await time(`${mode} update in one exec`, () => db.execAsync(`BEGIN;UPDATE user_items SET title = 'y${i}' WHERE id = '${rows[90 + i].id}'; COMMIT`))
    }
    await db.closeAsync()
    await SQLite.deleteDatabaseAsync(name)
  }
  // Sorts a copy and takes the upper middle: [3, 1, 2] gives 2, and four figures give the third.
  // An empty list would throw, but a name is in the maps once it has a figure.
  const mid = (l: number[] = []) => [...l].sort((a, b) => a - b)[Math.floor(l.length / 2)].toFixed(1)
  ;(window as unknown as { result: string }).result = [...times.keys()].map((k) => `${k}: ${mid(times.get(k))} ms, min ${Math.min(...(times.get(k) ?? [])).toFixed(1)}, longest ${mid(longest.get(k))}`).join('\n')
}
