import { expect, test } from 'vitest'
import { emptyRow, MERGED_COLUMNS, type Row, TABLE_NAMES } from '../schema'
import { mergeRow } from './merge-row'

const NAMES =
  'id label content stime etime stepInfo step time stepSkip stepImages chase days rule __proto__'.split(
    ' ',
  )

/** Repeats itself from the same seed. */
function randomFrom(seed: number) {
  let state = seed
  const below = (limit: number): number => {
    state = Math.imul(state ^ (state >>> 15), 0x2c1b3c6d) + 0x6d2b79f5
    return ((state ^ (state >>> 12)) >>> 0) % limit
  }
  const values = [null, 0, 1e300, '', 'a', '2024-05-01T00:00:00.000Z', true]
  const json = (depth: number): string => {
    const kind = depth > 5 ? 0 : below(depth < 2 ? 8 : 4)
    if (kind === 0) return JSON.stringify(values[below(values.length)])
    const entries = Array.from({ length: below(4) }, () => json(depth + 1))
    if (kind % 2 === 0) return `[${entries}]`
    return `{${entries.map((entry) => `"${NAMES[below(NAMES.length)]}":${entry}`)}}`
  }
  return () => json(0)
}

test('values of any form can be merged: one odd row must not keep a device from its sync', {
  timeout: 20_000,
}, () => {
  const json = randomFrom(7)
  for (let i = 0; i < 1000; i += 1) {
    for (const table of TABLE_NAMES) {
      const names = MERGED_COLUMNS[table]
      const lists = () => Object.fromEntries(names.map((name) => [name, json()]))
      const row = (more: object): Row<typeof table> => ({ ...emptyRow(table), ...lists(), ...more })
      const _base = `{${names.map((name) => `"${name}":${json()}`)}}`
      const mine = row({ _status: 'updated', _changed: names.join(','), _base })
      const merged: Record<string, unknown> = { ...mergeRow(table, mine, row({})) }
      for (const name of names) expect(merged[name]).toBeTypeOf('string')
    }
  }
})

test.each([
  ['a', 'a', '', ''],
  ['a', 'none', 'a', 'none'],
  ['a', 'a,b', '', 'b'],
])('channels: %s became %s here and "%s" there', (base, channel, theirs, merged) => {
  const empty = emptyRow('user_items')
  const _base = JSON.stringify({ channel: base })
  const mine = { ...empty, channel, _status: 'updated' as const, _changed: 'channel', _base }
  expect(mergeRow('user_items', mine, { ...empty, channel: theirs }).channel).toBe(merged)
})

test('a seat that changed on two devices is one of the two', () => {
  const ticket = (row: string, seat: string) => JSON.stringify({ row, seat })
  const mine: Row<'tickets'> = {
    ...emptyRow('tickets'),
    info: ticket('5', '13'),
    _status: 'updated',
    _changed: 'info',
    _base: JSON.stringify({ info: ticket('5', '12') }),
  }
  const theirs = { ...emptyRow('tickets'), info: ticket('6', '12') }
  expect(mergeRow('tickets', mine, theirs).info).toBe(ticket('5', '13'))
})

const linkTo = (fileId: string, more: object) => ({ driveId: 'd', fileId, name: fileId, ...more })
const playOf = (fileId: string, cursor: string) => ({ play: { driveId: 'd', fileId, cursor } })

test.each([
  {
    name: 'played here, linked anew there',
    mine: linkTo('old', playOf('old', '90')),
    theirs: linkTo('new', { play: null }),
    merged: linkTo('new', { play: null }),
  },
  {
    name: 'linked anew here, played there',
    mine: linkTo('new', { play: null }),
    theirs: linkTo('old', playOf('old', '90')),
    merged: linkTo('new', { play: null }),
  },
  {
    name: 'played here, unlinked there',
    mine: linkTo('old', playOf('episode', '90')),
    theirs: {},
    merged: {},
  },
  {
    name: 'played on both',
    mine: linkTo('old', playOf('old', '90')),
    theirs: linkTo('old', playOf('old', '120')),
    merged: linkTo('old', playOf('old', '90')),
  },
  {
    name: 'played here, another kind of work there',
    mine: linkTo('old', playOf('old', '90')),
    theirs: linkTo('old', { ...playOf('old', '10'), mediaType: 'tv' }),
    merged: linkTo('old', { ...playOf('old', '90'), mediaType: 'tv' }),
  },
  {
    name: 'linked anew here, another kind of work there',
    mine: linkTo('new', { play: null }),
    theirs: linkTo('old', { ...playOf('old', '10'), mediaType: 'tv' }),
    merged: linkTo('new', { play: null, mediaType: 'tv' }),
  },
])('the linked file and its place: $name', ({ mine, theirs, merged }) => {
  const empty = emptyRow('user_items')
  const local: Row<'user_items'> = {
    ...empty,
    tickets: JSON.stringify(mine),
    _status: 'updated',
    _changed: 'tickets',
    _base: JSON.stringify({ tickets: JSON.stringify(linkTo('old', playOf('old', '10'))) }),
  }
  const pulled = { ...empty, tickets: JSON.stringify(theirs) }
  expect(JSON.parse(mergeRow('user_items', local, pulled).tickets)).toEqual(merged)
})
