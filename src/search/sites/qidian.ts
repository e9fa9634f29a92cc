import { COMMON } from '@/constants/common'
import { DESKTOP_USER_AGENT, QIDIAN_BASE, QIDIAN_COOKIE } from '@/constants/sites'
import type { SearchHit } from '@/types/search'
import { askPage, attempt, withHeaders } from './site'

export async function searchQidianItem(keyword: string, page = 1): Promise<SearchHit[]> {
  if (page > 1 || !QIDIAN_COOKIE) return []
  return attempt('SearchQidianItem', [], async () => {
    const address = `${QIDIAN_BASE}/so/${encodeURIComponent(keyword)}.html`
    const headers = {
      host: new URL(QIDIAN_BASE).host,
      'user-agent': DESKTOP_USER_AGENT,
      cookie: `;w_tsfp=${QIDIAN_COOKIE};`,
    }
    const $ = await askPage(address, withHeaders(headers))
    return $('.res-book-item')
      .toArray()
      .map((element): SearchHit => {
        const entry = $(element)
        const info = entry.children('.book-mid-info')
        const author = info.children('.author')
        const cover = entry.children('.book-img-box').find('img').first().attr('src') ?? ''
        return {
          id: entry.attr('data-bid') ?? '',
          title: info.children('.book-info-title').text().trim(),
          subtitle: '',
          image: cover.replace(/^\/\//, 'https://'),
          author: [author.find('.name').text().trim() || author.children('i').text().trim()],
          publisher: '',
          translator: '',
          pubdate: '',
          type: COMMON.BOOK,
          origin: 'qidian',
          fiction: 1,
        }
      })
      .filter(({ id, title }) => id && title)
  })
}
