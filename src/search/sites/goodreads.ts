import { COMMON } from '@/constants/common'
import {
  GOODREADS_BASE,
  GOODREADS_KEY,
  GOODREADS_NONCE,
  GOODREADS_SIGNATURE,
  GOODREADS_TIMESTAMP,
} from '@/constants/sites'
import { getRaw } from '@/services/client'
import type { SearchHit } from '@/types/search'
import { attempt, readXml } from './site'

/** Made once for the key; the site accepts it again and again. */
const PROOF = {
  realm: '',
  oauth_consumer_key: GOODREADS_KEY,
  oauth_signature_method: 'HMAC-SHA1',
  oauth_signature: GOODREADS_SIGNATURE,
  oauth_timestamp: GOODREADS_TIMESTAMP,
  oauth_nonce: GOODREADS_NONCE,
  oauth_version: '1.0',
}

const isSet = [GOODREADS_KEY, GOODREADS_SIGNATURE, GOODREADS_TIMESTAMP, GOODREADS_NONCE].every(
  Boolean,
)

const OPTIONS = {
  timeout: 6000,
  headers: {
    Authorization: `OAuth ${Object.entries(PROOF)
      .map(([name, value]) => `${name}="${value}"`)
      .join(', ')}`,
  },
}

export async function searchGoodReadsItem(keyword: string, page = 1): Promise<SearchHit[]> {
  if (page > 1 || !isSet) return []
  return attempt('SearchGoodReadsItem', [], async () => {
    const query = [
      `q=${encodeURIComponent(keyword)}`,
      'include_social_shelving_info=true',
      'include_book_description=true',
      'format=xml',
      `page=${page}`,
      'per_page=20',
      `key=${GOODREADS_KEY}`,
    ].join('&')
    const $ = await readXml(
      (await getRaw(`${GOODREADS_BASE}/search/search?${query}`, OPTIONS)) ?? '',
    )
    return $('work')
      .toArray()
      .map((element): SearchHit => {
        const work = $(element)
        const book = work.children('best_book')
        return {
          id: work.children('id').text().trim(),
          title: book.children('title').text().trim(),
          image: book.children('image_url').text().trim(),
          author: [book.children('author').children('name').text().trim()],
          pubdate: work.children('original_publication_year').text().trim(),
          type: COMMON.BOOK,
          origin: 'goodreads',
        }
      })
      .filter(({ id, title }) => id && title)
  })
}
