/*
 * Searches Bangumi's subject API and reads one subject into catalogue details. A search maps the
 * item type to a subject number, posts the keyword with that filter and turns the entries into
 * hits. A detail request fetches the subject, for films together with its characters, and combines
 * its general fields with values picked from the infobox by Chinese keys. Both exports run inside
 * `attempt`, with an empty list or null as the fallback they hand to it.
 */
import { COMMON } from '@/constants/common'
import { BANGUMI_BASE, BANGUMI_USER_AGENT } from '@/constants/sites'
import { appVersion } from '@/platform/app-version'
import { getRawJSON, postRawJSON } from '@/services/client'
import type { ItemType } from '@/types/item'
import type { CatalogueDetail, SearchHit, Work } from '@/types/search'
import { expectFields, type Fields, listOf } from '@/utils/json'
import { splitNames, textOf } from '@/utils/text'
import { movieSearchDate } from '@/works/film-dates'
import { attempt, withHeaders } from './site'

const PAGE_SIZE = 15
const MOST_ACTORS = 10

/** Bangumi's own types of subjects; it has no live shows. */
const SUBJECT_TYPES: { [T in ItemType]?: number } = {
  [COMMON.BOOK]: 1,
  [COMMON.MOVIE]: 2,
  [COMMON.SOUND]: 3,
  [COMMON.ENTERTAINMENT]: 4,
}

/**
 * A function rather than a constant, so the app version is read anew for each request; '1' stands
 * in when there is none.
 */
const options = () =>
  withHeaders({
    'User-Agent': BANGUMI_USER_AGENT || `Nomra/${appVersion() ?? '1'}`,
    Accept: 'application/json',
    'Content-Type': 'application/json',
  })

/** The Chinese title, and beside it the original one where that differs. */
function readTitles({ name, name_cn }: Fields) {
  const [original, chinese] = [textOf(name), textOf(name_cn)]
  return {
    title: chinese || original,
    subtitle: chinese && original !== chinese ? original : '',
  }
}

/**
 * Films hand their whole date to `movieSearchDate`, which supplies the date fields; other types
 * keep the first four characters, so '2019-01-05' becomes '2019'.
 */
function readHit(entry: Fields, type: ItemType): SearchHit {
  const { common, medium } = expectFields(entry.images ?? {})
  return {
    id: Number(entry.id),
    ...readTitles(entry),
    image: textOf(common || medium || entry.image),
    author: [],
    type,
    ...(type === COMMON.MOVIE
      ? movieSearchDate(entry.date)
      : { pubdate: textOf(entry.date).slice(0, 4) }),
    origin: 'bangumi',
    description: textOf(entry.summary),
  }
}

export async function searchBangumiItem(
  keyword: string,
  page = 1,
  type: ItemType = COMMON.BOOK,
): Promise<SearchHit[]> {
  const subjectType = SUBJECT_TYPES[type]
  // A type without a number in the table ends here with no hits and no request.
  if (!subjectType) return []
  return attempt('SearchBangumiItem', [], async () => {
    // Pages count from 1 while the offset counts entries from 0: page 1 starts at 0 and page 3 at
    // 30.
    const query = `limit=${PAGE_SIZE}&offset=${(page - 1) * PAGE_SIZE}`
    const answer = await postRawJSON(`${BANGUMI_BASE}/v0/search/subjects?${query}`, {
      ...options(),
      body: JSON.stringify({ keyword, filter: { type: [subjectType] } }),
    })
    return listOf(expectFields(answer ?? {}).data).map((entry) =>
      readHit(expectFields(entry), type),
    )
  })
}

/** The value of the first key that the infobox has; a list of values as one text. */
function infoValue(infobox: unknown, ...keys: string[]): string {
  const entries = listOf(infobox).map(expectFields)
  // The order of `keys` decides, not the order in the infobox. A later key is tried when the
  // earlier one is missing or holds neither a string nor a list; an empty string already ends the
  // search.
  for (const key of keys) {
    const value = entries.find((entry) => entry.key === key)?.value
    if (typeof value === 'string') return value.trim()
    if (Array.isArray(value)) {
      // The elements of a list carry their text in `v`. Empty ones are dropped before joining, so
      // 'a', '' and 'b' give 'a / b'.
      const texts = value.map((element) => textOf(expectFields(element).v))
      return texts.filter(Boolean).join(' / ')
    }
  }
  return ''
}

/** The names in a value, without the notes in brackets. */
export const infoList = (infobox: unknown, ...keys: string[]): string[] =>
  splitNames(infoValue(infobox, ...keys).replace(/[(（][^)）]*[)）]/g, ''))

/**
 * A Set keeps insertion order, so the first of several equal names holds its place.
 */
const unique = (names: string[]): string[] => [...new Set(names)]

/** Who plays or speaks the main characters. */
export function pickActors(characters: unknown): string[] {
  const actors = listOf(characters)
    .map(expectFields)
    .filter(({ relation }) => relation === '主角')
    .flatMap((character) => listOf(character.actors))
  // Empty and repeated names go before the cut, so the limit of ten counts distinct names.
  return unique(actors.map((actor) => textOf(expectFields(actor).name)).filter(Boolean)).slice(
    0,
    MOST_ACTORS,
  )
}

/** What the infobox says under the keys that Bangumi uses for the type of work. */
function readInfobox(subject: Fields, type: ItemType | undefined): CatalogueDetail {
  const text = (...keys: string[]) => infoValue(subject.infobox, ...keys)
  const names = (...keys: string[]) => infoList(subject.infobox, ...keys)
  const date = textOf(subject.date)
  switch (type) {
    case COMMON.BOOK:
      // A page count that is missing or not purely numeric becomes 0, since `Number` yields 0 or
      // NaN and both fall through the `||`.
      return {
        authors: names('作者'),
        publisher: text('出版社'),
        translators: names('译者'),
        pages: Number(text('页数')) || 0,
        isbn: text('ISBN'),
        pubDate: text('发售日', '发行日期') || date,
      }
    case COMMON.MOVIE: {
      // A `total_episodes` of 0 falls through to `eps`. One episode still counts as a film; 12
      // make it a series.
      const episodes = Number(subject.total_episodes || subject.eps || 0)
      return {
        director: names('导演'),
        scriptwriter: names('脚本', '系列构成'),
        premiereDate: text('放送开始') || date,
        episodes,
        isTvSeries: episodes > 1,
      }
    }
    case COMMON.SOUND:
      return {
        actor: names('艺术家', '歌手', 'Artist', '演出'),
        director: names('Publisher', '发行方', '发行', '录音'),
        scriptwriter: names('编曲'),
        releaseDate: text('发售日期', '发售日') || date,
      }
    case COMMON.ENTERTAINMENT: {
      const actor = names('开发', '原作', '作者', '剧本')
      // Asking for one key at a time gathers the names under all four, whereas `names` with
      // several keys stops at the first one found.
      const makers = ['导演', '制作人', '剧本', '发行'].flatMap((key) => names(key))
      // Someone listed in `actor` is not repeated as director: with X under 开发, and X and Y under
      // 发行, the director list is Y alone.
      return {
        actor,
        director: unique(makers).filter((name) => !actor.includes(name)),
        scriptwriter: unique([...names('汉化'), ...names('翻译')]),
        releaseDate: text('发售日期', '发行日期') || date,
      }
    }
    default:
      return {}
  }
}

export async function getBangumiDetail({ did, type }: Work = {}): Promise<CatalogueDetail | null> {
  if (!did) return null
  return attempt('GetBangumiDetail', null, async () => {
    const address = `${BANGUMI_BASE}/v0/subjects/${encodeURIComponent(did)}`
    const isFilm = type === COMMON.MOVIE
    // The characters are a second request that films alone need; it runs beside the first, so
    // neither waits for the other.
    const [answer, characters] = await Promise.all([
      getRawJSON(address, options()),
      isFilm ? getRawJSON(`${address}/characters`, options()) : null,
    ])
    if (answer === null) return null
    const subject = expectFields(answer)
    // Ids are compared as text because one may be a number and the other a string. A subject with
    // another id is discarded; one without an id is accepted.
    if (subject.id && textOf(subject.id) !== textOf(did)) return null
    const { large, common } = expectFields(subject.images ?? {})
    // The infobox values are spread after the general ones and would win over a field of the same
    // name. For other types than films the last spread is of `false`, which adds nothing.
    return {
      subtitle: readTitles(subject).subtitle,
      desc: textOf(subject.summary),
      genre: listOf(subject.meta_tags).map(textOf),
      pic: textOf(large || common),
      ...readInfobox(subject, type),
      ...(isFilm && { actor: pickActors(characters) }),
    }
  })
}
