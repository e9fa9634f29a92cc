import type { ZoneGroup } from '@/utils/time-zones'

const MOST_CITIES = 3

/** Finds by the name of the zone or by one of its places; what is blank finds every one. */
export function searchZones(groups: readonly ZoneGroup[], text: string): readonly ZoneGroup[] {
  const query = text.trim().toLowerCase()
  if (!query) return groups
  const holds = (words: string) => words.toLowerCase().includes(query)
  return groups.filter(
    ({ name, ids }) => holds(name) || ids.some((id) => holds(id.replaceAll('_', ' '))),
  )
}

export const zoneTitle = ({ name, cities }: ZoneGroup): string => name || cities[0]

/** Its distance from Greenwich and some of its cities. */
export function zonePlaces({ offsetText, cities }: ZoneGroup): string {
  const more = cities.length > MOST_CITIES ? ' …' : ''
  return `${offsetText} · ${cities.slice(0, MOST_CITIES).join(', ')}${more}`
}
