import { COMMON } from '@/constants/common'
import { chromeOnMac, FANQIE_BASE, FANQIE_CHARACTERS, FANQIE_SIGNER } from '@/constants/sites'
import { getRaw, getRawJSON } from '@/services/client'
import type { SearchHit } from '@/types/search'
import { resolveFanqieCover } from '@/utils/images'
import { expectEntries, expectFields, expectText, type Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { attempt, idOf, withHeaders, yearOf } from './site'

const PAGE_SIZE = 10

const OPTIONS = withHeaders({ 'User-Agent': chromeOnMac('134.0.0.0') })

async function sign(query: string): Promise<string> {
  if (!FANQIE_SIGNER) return query
  return expectText(await getRaw(`${FANQIE_SIGNER}?${query}`, OPTIONS)).trim()
}

const readHit =
  (characters: Fields) =>
  (book: Fields): SearchHit => {
    const plain = (value: unknown) =>
      textOf(value).replace(/./gs, (sign) => textOf(characters[sign.charCodeAt(0)]) || sign)
    return {
      id: idOf(book.book_id),
      title: plain(book.book_name),
      subtitle: '',
      image: resolveFanqieCover(textOf(book.thumb_url)),
      author: [plain(book.author)],
      publisher: '',
      pubdate: yearOf(Number(book.last_chapter_time) * 1000),
      type: COMMON.BOOK,
      origin: 'fanqie',
      description: plain(book.book_abstract),
    }
  }

export function searchFanQieItem(keyword: string, page = 1): Promise<SearchHit[]> {
  return attempt('SearchFanQieItem', [], async () => {
    const query = [
      'filter=127%2C127%2C127%2C127',
      `page_count=${PAGE_SIZE}`,
      `page_index=${page - 1}`,
      'query_type=0',
      `query_word=${encodeURIComponent(keyword)}`,
    ].join('&')
    const address = `${FANQIE_BASE}/api/author/search/search_book/v1?${await sign(query)}`
    const { data } = expectFields(await getRawJSON(address, OPTIONS))
    const read = readHit(expectFields(JSON.parse(FANQIE_CHARACTERS)))
    return expectEntries(expectFields(data).search_book_data_list).map(read)
  })
}
