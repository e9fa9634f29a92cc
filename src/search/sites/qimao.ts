import { COMMON } from '@/constants/common'
import { chromeOnMac, QIMAO_BASE } from '@/constants/sites'
import type { SearchHit } from '@/types/search'
import { expectText } from '@/utils/json'
import { askPage, attempt, withHeaders } from './site'

const OPTIONS = withHeaders({ 'User-Agent': chromeOnMac('125.0.0.0') })

export async function searchQiMaoItem(keyword: string, page = 1): Promise<SearchHit[]> {
  if (page > 1) return []
  return attempt('SearchQiMaoItem', [], async () => {
    const address = `${QIMAO_BASE}/search/index/?keyword=${encodeURIComponent(keyword)}`
    const $ = await askPage(address, OPTIONS)
    return $('.qm-mod li')
      .toArray()
      .map((element): SearchHit => {
        const entry = $(element)
        const link = entry.find('.pic > a').first()
        const author = entry.find('.txt > .p-bottom .s-txt').first()
        return {
          id: /\/shuku\/(\d+)\//.exec(expectText(link.attr('href')))?.[1] ?? '',
          title: entry.find('.txt > .s-tit').text().trim(),
          image: expectText(link.children('img').attr('src')).trim(),
          author: [author.find('a').text().trim()],
          pubdate: '',
          type: COMMON.BOOK,
          origin: 'qimao',
        }
      })
  })
}
