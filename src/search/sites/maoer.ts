import { COMMON } from '@/constants/common'
import { chromeOnMac, MAOER_BASE } from '@/constants/sites'
import { getRawJSON } from '@/services/client'
import type { SearchHit } from '@/types/search'
import { textOf } from '@/utils/text'
import { attempt, entriesOf, type Fields, fieldsOf, idOf, withHeaders } from './site'

const OPTIONS = withHeaders({
  Accept: 'application/json',
  'User-Agent': chromeOnMac('125.0.0.0'),
})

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
    const answer = await getRawJSON(`${MAOER_BASE}/dramaapi/search?${query}`, OPTIONS)
    return entriesOf(fieldsOf(fieldsOf(answer).info).Datas).map(readHit)
  })
}
