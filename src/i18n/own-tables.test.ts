import { readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import given from './en.json'
import ownEn from './own/en.json'
import ownZhCn from './own/zh_cn.json'
import ownZhTw from './own/zh_tw.json'
import showcaseEn from './showcase/en.json'
import showcaseZhCn from './showcase/zh_cn.json'
import showcaseZhTw from './showcase/zh_tw.json'

const SHOWCASE = 'src/app/showcase/'

const code = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .map((name) => `src/${name.replaceAll('\\', '/')}`)
  .filter((path) => /(?<!\.test)\.tsx?$/.test(path))
  .map((path) => ({ path, text: readFileSync(path, 'utf8') }))

/** Where a key is read. */
const readersOf = (key: string): string[] =>
  code.filter(({ text }) => new RegExp(`['"]${key}['"]`).test(text)).map(({ path }) => path)

/** The places for values in each text, which must not be empty. */
const placesOf = (table: Record<string, string>) =>
  Object.entries(table).map(([key, text]) => {
    expect(text.trim(), key).not.toBe('')
    return [key, text.match(/{{\w+}}/g)]
  })

it.each([
  ['own zh_tw', ownZhTw, ownZhCn],
  ['own en', ownEn, ownZhCn],
  ['showcase zh_tw', showcaseZhTw, showcaseZhCn],
  ['showcase en', showcaseEn, showcaseZhCn],
])(
  'the table "%s" has the keys of the first one, with the same places for values',
  (_name, table, first) => {
    expect(placesOf(table)).toEqual(placesOf(first))
  },
)

it('own texts leave the given ones alone, and each is shown somewhere', () => {
  const keys = Object.keys(ownEn)
  expect(keys.filter((key) => key in given)).toEqual([])
  expect(keys.filter((key) => readersOf(key).length === 0)).toEqual([])
})

it('only the page of the interface kit reads its texts, for releases are without them', () => {
  const strangers = Object.keys(showcaseEn).filter((key) => {
    const readers = readersOf(key)
    return readers.length === 0 || readers.some((path) => !path.startsWith(SHOWCASE))
  })
  expect(strangers).toEqual([])
})
