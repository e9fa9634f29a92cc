import { expect, test } from 'vitest'
import { Database } from './database.js'
import { testFolder } from './test-devices.js'

test('a file that an older version has used in between opens in the newer one again', () => {
  const db = new Database(testFolder())
  const [one, two] = ['CREATE TABLE one (id)', 'CREATE TABLE two (id)']
  db.migrate('a feature', [one, two])
  db.migrate('a feature', [one])
  expect(() => db.migrate('a feature', [one, two])).not.toThrow()
  db.close()
})
