/**
 * Makes the table of mainland China's provinces, cities and counties that the address form offers.
 * The names come from the package @vant/area-data (MIT licence); run `npx tsx scripts/areas.ts`
 * after an update of it.
 */
import { mkdirSync, writeFileSync } from 'node:fs'
import { areaList } from '@vant/area-data'

/** Codes from here on lie outside the mainland. */
const OUTSIDE = 710000

const areas: Record<string, Record<string, string[]>> = {}
for (const [provinceCode, province] of Object.entries(areaList.province_list)) {
  if (Number(provinceCode) >= OUTSIDE) continue
  const cities: Record<string, string[]> = {}
  for (const [cityCode, city] of Object.entries(areaList.city_list)) {
    if (cityCode.slice(0, 2) !== provinceCode.slice(0, 2)) continue
    cities[city] = Object.entries(areaList.county_list)
      .filter(([countyCode]) => countyCode.slice(0, 4) === cityCode.slice(0, 4))
      .map(([, county]) => county)
  }
  areas[province] = cities
}

const folder = new URL('../src/constants/data/', import.meta.url)
mkdirSync(folder, { recursive: true })
writeFileSync(new URL('areas.json', folder), `${JSON.stringify(areas)}\n`)
console.log(`${Object.keys(areas).length} provinces`)
