import { COMMON } from '@/constants/common'
import { MANBO_BASE, MANBO_SIGN, MANBO_USER_AGENT } from '@/constants/sites'
import type { SearchHit } from '@/types/search'
import { expectEntries, expectFields, listOf } from '@/utils/json'
import { textOf } from '@/utils/text'
import { ask, attempt, idOf, yearOf } from './site'

const RADIO_DRAMAS = 5

function readHit(entry: unknown): SearchHit {
  const drama = expectFields(expectFields(entry).radioDramaResp)
  return {
    id: idOf(drama.radioDramaId),
    title: textOf(drama.title),
    image: textOf(drama.coverPic),
    author: [textOf(drama.cvNameStr)],
    pubdate: yearOf(drama.createTime),
    type: COMMON.SOUND,
    origin: 'manbo',
  }
}

export async function searchManBoItem(keyword: string, page = 1): Promise<SearchHit[]> {
  if (page > 1 || !MANBO_BASE || !MANBO_SIGN) return []
  return attempt('SearchManBoItem', [], async () => {
    const query = `keyWord=${encodeURIComponent(keyword)}&pageNo=${page}&sign=${MANBO_SIGN}&pageSize=20&type=${RADIO_DRAMAS}`
    const address = `${MANBO_BASE}/api/v448/search/page/content/new?${query}`
    const headers = { Accept: 'application/json', 'User-Agent': MANBO_USER_AGENT }
    const groups = expectEntries(
      expectFields((await ask(address, headers)).b).searchStructureNewRespList,
    )
    const dramas = groups.find(({ itemType }) => itemType === RADIO_DRAMAS)
    return listOf(dramas?.timelineItemResp).map(readHit)
  })
}
