/*
 * Searches Changpei's web API for novels and reads one novel's details. Both exports go through
 * `askData`, which adds the headers and unwraps the answer's `data`, and both run inside `attempt`
 * with an empty result as fallback.
 */
import { COMMON } from '@/constants/common'
import { CHANGPEI_BASE, chromeOnMac } from '@/constants/sites'
import type { CatalogueDetail, SearchHit, Work } from '@/types/search'
import { expectEntries, expectFields, type Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { ask, attempt, emptyBook, readHtml } from './site'

/**
 * `fromPage` is the path of the site page named as the referrer, so it has to fit the API path
 * being asked.
 */
const askData = async (path: string, fromPage: string): Promise<unknown> => {
  const headers = { Referer: CHANGPEI_BASE + fromPage, 'User-Agent': chromeOnMac('125.0.0.0') }
  return (await ask(CHANGPEI_BASE + path, headers)).data
}

const readHit = (novel: Fields): SearchHit => ({
  id: textOf(novel.novel_id),
  title: textOf(novel.novel_name),
  image: textOf(novel.novel_cover),
  author: [textOf(novel.novel_author)],
  pubdate: '',
  type: COMMON.BOOK,
  origin: 'changpei',
  description: textOf(novel.novel_desc || novel.novel_info),
})

export async function searchChangpeiItem(keyword: string, page = 1): Promise<SearchHit[]> {
  // Later pages give no hits and cause no request.
  if (page > 1) return []
  return attempt('SearchChangpeiItem', [], async () => {
    const word = encodeURIComponent(keyword)
    const path = `/webapi/search/novels?k=${word}&page=${page}`
    const data = await askData(path, `/search/module/novel/keyword/${word}`)
    return expectEntries(expectFields(data).list).map(readHit)
  })
}

export async function getChangpeiItemDetail({ did = '' }: Work): Promise<CatalogueDetail> {
  // Serves twice: as the fallback for `attempt` and as the base whose fields the novel's values
  // override.
  const detail = emptyBook()
  return attempt('GetChangpeiItemDetail', detail, async () => {
    const id = encodeURIComponent(did)
    const novel = expectFields(
      await askData(`/webapi/novel/novelInfo?id=${id}`, `/novel-${id}.html`),
    )
    // The text may hold markup, so it is read as HTML. If nothing but blanks remains, `novel_desc`
    // is used instead.
    const about = (await readHtml(textOf(novel.novel_info))).text().trim()
    const author = textOf(novel.author_nickname)
    return {
      ...detail,
      desc: about || textOf(novel.novel_desc),
      authors: author ? [author] : [],
      pubDate: textOf(novel.create_time),
      image: textOf(novel.novel_cover),
    }
  })
}
