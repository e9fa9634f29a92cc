import { existsSync, mkdtempSync, readdirSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
// With its ending, or the twin for tests comes in its place.
import { dropSetAside, setAsideSqlite } from './sqlite.js'

const folder = mkdtempSync(join(tmpdir(), 'nomra-phone-'))

vi.mock('expo-sqlite', () => ({}))
vi.mock('expo-file-system', () => {
  class File {
    constructor(
      _folder: unknown,
      readonly name: string,
    ) {}
    get exists() {
      return existsSync(join(folder, this.name))
    }
    async move({ exists }: File) {
      // Where the record lies, Android lets nobody write to a file that is not there yet.
      if (!exists) throw new Error('missing WRITE permission')
    }
    rename(name: string) {
      renameSync(join(folder, this.name), join(folder, name))
    }
    delete() {
      rmSync(join(folder, this.name))
    }
  }
  const list = () => readdirSync(folder).map((name) => new File(folder, name))
  return { File, Paths: { document: { list } } }
})

test('on a phone a damaged record is set aside with its log, and removed in the end', async () => {
  const endings = ['.db', '.db-shm', '.db-wal']
  for (const ending of endings) writeFileSync(join(folder, `NmData${ending}`), '')
  const aside = await setAsideSqlite('NmData')
  expect(readdirSync(folder).sort()).toEqual(endings.map((ending) => aside + ending))
  await dropSetAside('NmData')
  expect(readdirSync(folder)).toEqual([])
  rmSync(folder, { recursive: true })
})
