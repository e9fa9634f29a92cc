import { COMMON } from '@/constants/common'
import { HONGGUO_BASE, PHONE_USER_AGENT } from '@/constants/sites'
import { getRaw, getRawJSON } from '@/services/client'
import type { CatalogueDetail, SearchHit, Work } from '@/types/search'
import { dayjs } from '@/utils/dayjs'
import { expectFields, listOf } from '@/utils/json'
import { textOf } from '@/utils/text'
import { attempt, withHeaders } from './site'

const AS_PHONE = withHeaders({ 'User-Agent': PHONE_USER_AGENT })

/** Other entries are topics and people. */
const SERIES = 23

const plain = (text: string): string => text.replace(/\s/g, '').toLowerCase()

const fieldsOrNone = (value: unknown) => expectFields(value ?? {})

const namesOf = (entries: unknown, key: string): string[] =>
  listOf(entries)
    .map((entry) => textOf(fieldsOrNone(entry)[key]))
    .filter(Boolean)

/** Every series of an answer, once. */
function parseHongguoSearch(answer: unknown): SearchHit[] {
  const hits = new Map<string, SearchHit>()
  for (const entry of listOf(fieldsOrNone(answer).searchList).map(fieldsOrNone)) {
    if (entry.doc_type !== SERIES) continue
    const series = fieldsOrNone(entry.video_data)
    const id = textOf(series.series_id)
    const title = textOf(series.series_title) || textOf(entry.name)
    if (!id || !title || hits.has(id)) continue
    hits.set(id, {
      id,
      title,
      image: textOf(series.series_cover),
      author: [],
      type: COMMON.MOVIE,
      pubdate: '',
      origin: 'hongguo',
      description: namesOf(series.category_list, 'name').join(' · '),
    })
  }
  return [...hits.values()]
}

/** Short dramas whose titles hold the keyword; the site's answer has others too. */
export async function searchHongguoItem(keyword: string, page = 1): Promise<SearchHit[]> {
  const wanted = plain(keyword)
  if (!HONGGUO_BASE || !wanted) return []
  return attempt('SearchHongguoItem', [], async () => {
    const query = `query=${encodeURIComponent(keyword)}${page > 1 ? `&page=${page}` : ''}`
    const answer = await getRawJSON(`${HONGGUO_BASE}/api/search/result?${query}`, AS_PHONE)
    return parseHongguoSearch(answer).filter(({ title }) => plain(title).includes(wanted))
  })
}

const STRINGS_AND_BRACES = /"(?:[^"\\]+|\\.)*"?|[{}]/gs

/** The first JSON object after a place in a text; null when the text ends before it does. */
function objectAfter(text: string, place: number): string | null {
  const start = text.indexOf('{', place)
  if (start < 0) return null
  const rest = text.slice(start)
  let depth = 0
  for (const { 0: sign, index } of rest.matchAll(STRINGS_AND_BRACES)) {
    if (sign === '{') depth++
    if (sign === '}') depth--
    if (depth === 0) return rest.slice(0, index + 1)
  }
  return null
}

function dayOf(seconds: unknown): string {
  const day = dayjs(Number(seconds) * 1000)
  return Number(seconds) > 0 && day.isValid() ? day.format('YYYY-MM-DD') : ''
}

/** The series that a page tells of; it throws when the page writes nonsense. */
export function parseHongguoDetail(page: string, expectedId?: string): CatalogueDetail | null {
  const place = page.indexOf('"seriesDetail":')
  const text = place < 0 ? null : objectAfter(page, place)
  if (!text) return null
  const series = expectFields(JSON.parse(text))
  const id = textOf(series.series_id)
  if (!id || (expectedId && id !== expectedId)) return null
  const { episode_total_cnt } = fieldsOrNone(series.series_episode_info)
  return {
    desc: textOf(series.series_intro),
    genre: listOf(series.tags).map(textOf),
    pic: textOf(series.series_cover),
    actor: namesOf(series.celebrities, 'nickname'),
    director: [],
    scriptwriter: [],
    premiereDate: dayOf(series.first_visible_time),
    episodes: Number(series.episode_cnt || episode_total_cnt || 0),
    isTvSeries: true,
  }
}

export async function getHongguoDetail({ did }: Work = {}): Promise<CatalogueDetail | null> {
  if (!HONGGUO_BASE || !did) return null
  return attempt('GetHongguoDetail', null, async () => {
    const address = `${HONGGUO_BASE}/detail?series_id=${encodeURIComponent(did)}`
    const page = await getRaw(address, AS_PHONE)
    return page ? parseHongguoDetail(page, String(did)) : null
  })
}
