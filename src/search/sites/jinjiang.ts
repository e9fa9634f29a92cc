import { COMMON } from '@/constants/common'
import { JINJIANG_BASE, JINJIANG_STATIC_BASE } from '@/constants/sites'
import { fetchRawBlob, getRaw } from '@/services/client'
import type { CatalogueDetail, SearchHit, Work } from '@/types/search'
import { expectFields, type Fields, listOf } from '@/utils/json'
import { textOf } from '@/utils/text'
import { AS_BROWSER, attempt, emptyBook, idOf, readHtml } from './site'

const readHit = (novel: Fields): SearchHit => ({
  id: idOf(novel.novelid),
  title: textOf(novel.novelname),
  // The search tells of no covers.
  image: `${JINJIANG_STATIC_BASE}/images/logo.jpg`,
  author: [textOf(novel.authorname)],
  type: COMMON.BOOK,
  origin: 'jinjiang',
})

export async function searchJinJiangItem(keyword: string, page = 1): Promise<SearchHit[]> {
  if (page > 1) return []
  return attempt('SearchJinJiangItem', [], async () => {
    const query = `action=search&keywords=${encodeURIComponent(keyword)}&type=1&version=4&getfull=1`
    const text = await getRaw(`${JINJIANG_BASE}/search/search_ajax.php?${query}`, AS_BROWSER)
    const { data } = expectFields(JSON.parse(text || '{}'))
    return listOf(data).map(expectFields).map(readHit)
  })
}

/** Cover and synopsis; a page without a cover has none of both. */
export async function getJinJiangItemDetail({ did = '' }: Work): Promise<CatalogueDetail> {
  const detail = emptyBook()
  return attempt('GetJinJiangItemDetail', detail, async () => {
    const address = `${JINJIANG_BASE}/onebook.php?novelid=${encodeURIComponent(did)}`
    const $ = await readHtml((await fetchRawBlob(address, AS_BROWSER)) ?? '')
    const body = $('.smallreadbody').first()
    const cover = body.find('.noveldefaultimage').first().attr('src')
    if (!cover) return detail
    const desc = body.find('#novelintro').first().text().trim()
    return { ...detail, desc, image: cover.replace('http://', 'https://') }
  })
}
