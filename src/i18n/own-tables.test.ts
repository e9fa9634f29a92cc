/*
 * Compares the own tables with each other, with the given English one and with the source code.
 * The paths are relative, so it has to run from the folder that holds src.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import given from './en.json'
import ownEn from './own/en.json'
import ownZhCn from './own/zh_cn.json'
import ownZhTw from './own/zh_tw.json'

/**
 * Tests are left out, so a key that only a test names does not count as shown.
 */
const code = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter((name) => /(?<!\.test)\.tsx?$/.test(name))
  .map((name) => readFileSync(`src/${name}`, 'utf8'))
  .join('\n')

/** The places for values in each text, which must not be empty. */
const placesOf = (table: Record<string, string>) =>
  Object.entries(table).map(([key, text]) => {
    expect(text.trim(), key).not.toBe('')
    return [key, text.match(/{{\w+}}/g)?.sort()]
  })

it.each([
  ['zh_tw', ownZhTw],
  ['en', ownEn],
])(
  'the own table "%s" has the keys of the first one, with the same places for values',
  (_name, table) => {
    // Both sides are arrays, so the keys must stand in the same order, too.
    expect(placesOf(table)).toEqual(placesOf(ownZhCn))
  },
)

it('own texts leave the given ones alone, and each is shown somewhere', () => {
  const keys = Object.keys(ownEn)
  expect(keys.filter((key) => key in given)).toEqual([])
  // A key must stand whole between quotes; one built from parts would not be found.
  expect(keys.filter((key) => !new RegExp(`['"]${key}['"]`).test(code))).toEqual([])
})
