import { expect, test } from 'vitest'
import { Accounts } from './accounts.js'
import { Database } from './database.js'
import { Records } from './records.js'
import { testFolder } from './test-devices.js'

const median = (numbers: number[]): number =>
  numbers.toSorted((a, b) => a - b)[Math.floor(numbers.length / 2)] ?? 0

test('a change takes as long in a long record as in a short one', () => {
  const db = new Database(testFolder())
  const accounts = new Accounts(db, Date.now)
  const records = new Records(db, Date.now)
  const keep = (prefix: string, count: number) => {
    const owner = accounts.create({}).id
    let since = 0
    const push = (changes: object) => {
      const start = performance.now()
      const nothing = { created: {}, updated: {}, deleted: {} }
      const answer = records.push(
        { ...nothing, ...changes, owner, since, id: `${since}` },
        () => {},
      )
      since = answer.code === 200 ? answer.data.time : 0
      return performance.now() - start
    }
    const user_items = Array.from({ length: count }, (_, i) => ({ id: `${prefix}${i}` }))
    push({ created: { user_items } })
    return () =>
      push({
        updated: { user_items: [{ id: `${prefix}0` }] },
        deleted: { user_items: [`${prefix}1`] },
      })
  }
  const long = keep('a', 30_000)
  const short = keep('b', 10)
  const runs = Array.from({ length: 15 }, () => [long(), short()])
  const [ofLong, ofShort] = [0, 1].map((i) => median(runs.map((run) => run[i] ?? 0)))
  expect(ofLong / ofShort).toBeLessThan(4)
  db.close()
})
