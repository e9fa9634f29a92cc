import { COMMON } from '@/constants/common'
import { MTDP_BASE, MTDP_DEVICE_ID } from '@/constants/sites'
import type { SearchHit } from '@/types/search'
import { expectEntries, expectFields, expectText, type Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { ask, attempt, idOf } from './site'

function readHit({ data }: Fields): SearchHit {
  const script = expectFields(JSON.parse(expectText(data)))
  return {
    id: idOf(script.scriptId),
    title: textOf(script.scriptName),
    image: textOf(script.picture),
    author: [],
    type: COMMON.ENTERTAINMENT,
    origin: 'mtdp',
  }
}

/** Scripts of plays that a group of friends acts out. */
export async function searchMTDPItem(keyword: string, page = 1): Promise<SearchHit[]> {
  if (page > 1 || !MTDP_BASE || !MTDP_DEVICE_ID) return []
  return attempt('SearchMTDPItem', [], async () => {
    const query = `keyword=${encodeURIComponent(keyword)}&dpid=${MTDP_DEVICE_ID}&moduleType=56&cityId=1`
    const path = '/an/gear/dpmapp/api/search/searcInnerModuleResult'
    const { data } = await ask(`${MTDP_BASE}${path}?${query}`)
    return expectEntries(expectFields(data).viewItemList).map(readHit)
  })
}
