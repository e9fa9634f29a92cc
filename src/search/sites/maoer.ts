import { COMMON } from '@/constants/common'
import { chromeOnMac, MAOER_BASE } from '@/constants/sites'
import type { SearchHit } from '@/types/search'
import { expectEntries, expectFields, type Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { ask, attempt, idOf } from './site'

const HEADERS = { Accept: 'application/json', 'User-Agent': chromeOnMac('125.0.0.0') }

const readHit = (drama: Fields): SearchHit => ({
  id: idOf(drama.id),
  title: textOf(drama.name),
  image: textOf(drama.cover),
  author: [textOf(drama.author)],
  pubdate: '',
  type: COMMON.SOUND,
  origin: 'maoer',
})

export async function searchMaoErItem(keyword: string, page = 1): Promise<SearchHit[]> {
  if (page > 1) return []
  return attempt('SearchMaoErItem', [], async () => {
    const word = encodeURIComponent(keyword)
    const query = `input_word=${word}&page=${page}&s=${word}&page_size=18&type=5`
    const { info } = await ask(`${MAOER_BASE}/dramaapi/search?${query}`, HEADERS)
    return expectEntries(expectFields(info).Datas).map(readHit)
  })
}
