/*
 * Tests the zone helpers against a fake device module, so that lists and offsets don't depend on
 * the machine. The list tests share the module's cache of lists by language, which outlives each
 * test. Grouping is tested on hand-made entries, while the long names come from the runtime's own
 * Intl data.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { DeviceZone } from '@/platform/time-zone'
import { getZoneList, getZoneName, groupZones, systemTimeZone, type ZoneEntry } from './time-zones'

/**
 * Hoisted because vi.mock is moved above the imports, and its factory needs this object when
 * time-zones first loads and reads systemTimeZone.
 */
const device = vi.hoisted(() => ({
  systemTimeZone: 'Asia/Urumqi',
  getTimeZones: vi.fn<(locale: string) => Promise<DeviceZone[]>>(),
}))
vi.mock('@/platform/time-zone', () => ({ NmTimeZone: device }))

const zone = (id: string, offset: number, name = ''): DeviceZone => ({ id, offset, name })

describe('getZoneList', () => {
  // Resets the mock's answers and calls, but not the lists that time-zones has cached.
  beforeEach(() => {
    device.getTimeZones.mockReset()
  })

  // Etc/GMT+8 and PRC drop out because their ids don't begin with a listed region. Abidjan
  // precedes London at the same offset because ties are ordered by id.
  it('lists the zones of the regions from west to east', async () => {
    device.getTimeZones.mockResolvedValue([
      zone('Europe/London', 0),
      zone('Asia/Kathmandu', 345),
      zone('America/St_Johns', -210),
      zone('Asia/Dhaka', 360),
      zone('America/Argentina/Buenos_Aires', -180),
      zone('Etc/GMT+8', -480),
      zone('Africa/Abidjan', 0),
      zone('PRC', 480),
    ])
    const zones = await getZoneList('en')
    expect(zones.map(({ city, offsetText }) => `${city} ${offsetText}`)).toEqual([
      'St Johns GMT-3:30',
      'Buenos Aires GMT-3',
      'Abidjan GMT',
      'London GMT',
      'Kathmandu GMT+5:45',
      'Dhaka GMT+6',
    ])
    // The second request must return the very same array without another call to the device.
    expect(await getZoneList('en')).toBe(zones)
    expect(device.getTimeZones.mock.calls).toEqual([['en-US']])
  })

  // Uses a language not asked for before, since a cached list would never reach the device. The
  // rejected promise leaves the cache, so the second call asks afresh.
  it('asks again after a failure', async () => {
    device.getTimeZones.mockRejectedValueOnce(new Error('busy')).mockResolvedValueOnce([])
    await expect(getZoneList('zh_tw')).rejects.toThrow('busy')
    expect(await getZoneList('zh_tw')).toEqual([])
    expect(device.getTimeZones).toHaveBeenLastCalledWith('zh-TW')
  })
})

it.each([
  ['Asia/Shanghai', 'en', 'China Standard Time'],
  ['Asia/Shanghai', 'zh_cn', '中国标准时间'],
  ['Mars/Olympus', 'en', 'Mars/Olympus'],
])('names %s in %s as %s', (id, language, name) => {
  expect(getZoneName(id, language)).toBe(name)
})

describe('groupZones', () => {
  const entry = (city: string, offset: number, name: string): ZoneEntry => ({
    id: `Asia/${city}`,
    city,
    offset,
    name,
    offsetText: `GMT+${offset / 60}`,
  })
  // Faraway shares the name China but not the offset, and the two nameless zones are keyed by id,
  // so none of them joins another.
  const zones = [
    entry('Tokyo', 540, 'Japan'),
    entry('Urumqi', 480, 'China'),
    entry('Shanghai', 480, 'China'),
    entry('Harbin', 480, 'China'),
    entry('Nowhere', 480, ''),
    entry('Elsewhere', 480, ''),
    entry('Faraway', 420, 'China'),
  ]
  const citiesOf = (preferred: string[]) => groupZones(zones, preferred).map(({ cities }) => cities)

  it('puts zones of one name and offset together', () => {
    expect(citiesOf([])).toEqual([
      ['Tokyo'],
      ['Harbin', 'Shanghai', 'Urumqi'],
      ['Nowhere'],
      ['Elsewhere'],
      ['Faraway'],
    ])
  })

  it('lets the first preferred zone stand for its group', () => {
    // Asia/Tokyo is preferred first but isn't in this group, so Shanghai leads; the others stay in
    // order of city.
    const [, china] = groupZones(zones, ['Asia/Tokyo', 'Asia/Shanghai', 'Asia/Urumqi'])
    expect(china).toEqual({
      id: 'Asia/Shanghai',
      name: 'China',
      offset: 480,
      offsetText: 'GMT+8',
      cities: ['Shanghai', 'Harbin', 'Urumqi'],
      ids: ['Asia/Shanghai', 'Asia/Harbin', 'Asia/Urumqi'],
    })
  })
})

it("takes the device's word for its own zone", () => {
  expect(systemTimeZone).toBe('Asia/Urumqi')
})
