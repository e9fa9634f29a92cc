import { NmTimeZone } from '@/platform/time-zone'
import { compare } from './lists'

export interface ZoneEntry {
  id: string
  name: string
  /** Minutes east of UTC. */
  offset: number
  offsetText: string
  city: string
}

/** Zones that read the same on the clock and in words. */
export interface ZoneGroup {
  /** The zone that stands for the group; its city comes first. */
  id: string
  name: string
  offset: number
  offsetText: string
  cities: string[]
  ids: string[]
}

const REGIONS = /^(Africa|America|Antarctica|Asia|Atlantic|Australia|Europe|Indian|Pacific)\//

const localeOf = (language: string): string => {
  if (language === 'en') return 'en-US'
  return language === 'zh_tw' ? 'zh-TW' : 'zh-CN'
}

function offsetText(offset: number): string {
  if (offset === 0) return 'GMT'
  const minutes = Math.abs(offset) % 60
  const hours = Math.floor(Math.abs(offset) / 60)
  const rest = minutes ? `:${String(minutes).padStart(2, '0')}` : ''
  return `GMT${offset < 0 ? '-' : '+'}${hours}${rest}`
}

/** The device's own zone. */
export const systemTimeZone: string =
  NmTimeZone?.systemTimeZone || Intl.DateTimeFormat().resolvedOptions().timeZone

const zoneLists = new Map<string, Promise<ZoneEntry[]>>()

async function readZones(language: string): Promise<ZoneEntry[]> {
  const zones = (await NmTimeZone?.getTimeZones(localeOf(language))) ?? []
  return zones
    .filter(({ id }) => REGIONS.test(id))
    .map(({ id, name, offset }) => ({
      id,
      name,
      offset,
      offsetText: offsetText(offset),
      city: id.slice(id.lastIndexOf('/') + 1).replaceAll('_', ' '),
    }))
    .sort((a, b) => a.offset - b.offset || compare(a.id, b.id))
}

/** The zones that the device knows, west to east; read once for each language. */
export function getZoneList(language: string): Promise<ZoneEntry[]> {
  let zones = zoneLists.get(language)
  if (!zones) {
    zones = readZones(language)
    zoneLists.set(language, zones)
    zones.catch(() => zoneLists.delete(language))
  }
  return zones
}

/** The zone's long name, such as "中国时间"; its id where the device has no name for it. */
export function getZoneName(id: string, language: string): string {
  try {
    const format = new Intl.DateTimeFormat(localeOf(language), {
      timeZone: id,
      timeZoneName: 'longGeneric',
    })
    return format.formatToParts().find(({ type }) => type === 'timeZoneName')?.value || id
  } catch {
    // Runtimes refuse zones and name forms that they do not know.
    return id
  }
}

/** Groups stand where their first zone does. A preferred zone represents its group. */
export function groupZones(zones: readonly ZoneEntry[], preferred: readonly string[]): ZoneGroup[] {
  const groups = new Map<string, ZoneEntry[]>()
  for (const zone of zones) {
    const key = zone.name ? `${zone.offset} ${zone.name}` : zone.id
    const group = groups.get(key)
    if (group) group.push(zone)
    else groups.set(key, [zone])
  }
  return [...groups.values()].map((members) => {
    const sorted = members.sort((a, b) => compare(a.city, b.city))
    const chosen = preferred.find((id) => sorted.some((zone) => zone.id === id))
    const head = sorted.find((zone) => zone.id === chosen) ?? sorted[0]
    const all = [head, ...sorted.filter((zone) => zone !== head)]
    return {
      id: head.id,
      name: head.name,
      offset: head.offset,
      offsetText: head.offsetText,
      cities: all.map(({ city }) => city),
      ids: all.map(({ id }) => id),
    }
  })
}

/** Keeps the zone in which records count; null follows the system. */
export const saveRecordTimeZone = async (id: string | null): Promise<void> =>
  NmTimeZone?.setTimeZone(id)
