/** Province name -> city name -> names of its counties. */
export type AreaMap = Record<string, Record<string, readonly string[]>>

/** The chosen names, from the widest to the narrowest. */
export type Area = [province: string, city: string, county: string]

const FIRST_PROVINCE = '上海市'

/** Keeps a name that is still there, else takes the first. */
const keep = (names: readonly string[], name: string): string =>
  names.includes(name) ? name : (names[0] ?? '')

export const provincesOf = (areas: AreaMap): string[] => Object.keys(areas)
export const citiesOf = (areas: AreaMap, province: string): string[] =>
  Object.keys(areas[province] ?? {})
export const countiesOf = (areas: AreaMap, province: string, city: string): readonly string[] =>
  areas[province]?.[city] ?? []

/** An upper wheel has turned: what the lower ones then show. */
export function fitArea(areas: AreaMap, wanted: Area): Area {
  const province = keep(provincesOf(areas), wanted[0])
  const city = keep(citiesOf(areas, province), wanted[1])
  return [province, city, keep(countiesOf(areas, province, city), wanted[2])]
}

export const firstArea = (areas: AreaMap): Area => fitArea(areas, [FIRST_PROVINCE, '', ''])
