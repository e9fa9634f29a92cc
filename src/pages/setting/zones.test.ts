/*
 * Pins down how zones are searched and labelled, on groups that groupZones builds from seven
 * made-up entries with New York as the chosen zone.
 */
import { expect, test } from 'vitest'
import { groupZones, type ZoneEntry } from '@/utils/time-zones'
import { searchZones, zonePlaces, zoneTitle } from './zones'

/**
 * Offsets are minutes: -300 becomes GMT-5, while 480 becomes GMT8 without a plus sign.
 */
const zone = (id: string, name: string, offset: number): ZoneEntry => ({
  id,
  name,
  offset,
  offsetText: `GMT${offset / 60}`,
  city: id.slice(id.lastIndexOf('/') + 1).replaceAll('_', ' '),
})

const groups = groupZones(
  [
    ...['Detroit', 'New_York', 'Nassau', 'Toronto', 'Port-au-Prince'].map((city) =>
      zone(`America/${city}`, 'Eastern Time', -300),
    ),
    zone('Asia/Shanghai', 'China Time', 480),
    zone('Asia/Urumqi', '', 360),
  ],
  ['America/New_York'],
)

// An underscore in the query finds nothing, because ids have theirs turned into spaces before they
// are compared.
test.each([
  ['new york', ['Eastern Time']],
  ['  CHINA ', ['China Time']],
  ['asia/', ['China Time', 'Urumqi']],
  ['new_york', []],
  ['   ', ['Eastern Time', 'China Time', 'Urumqi']],
])('"%s" finds %j', (text, titles) => {
  expect(searchZones(groups, text).map(zoneTitle)).toEqual(titles)
})

test('a zone names three of its cities, the chosen one first', () => {
  expect(groups.map(zonePlaces)).toEqual([
    'GMT-5 · New York, Detroit, Nassau …',
    'GMT8 · Shanghai',
    'GMT6 · Urumqi',
  ])
})
