/*
 * Searches DaMai for shows through its gateway, which wants requests signed with a token from its
 * own cookies. A first request fills the cookie jar, and the second one searches with that token
 * in both the signature and the Cookie header. The jar is created per search and passed along, so
 * the two requests must run in this order. The resulting shows are filtered and mapped to hits.
 */
import { md5 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { COMMON } from '@/constants/common'
import {
  DAMAI_APP_KEY,
  DAMAI_BASE,
  DAMAI_CHANNEL,
  DAMAI_SITE,
  PHONE_USER_AGENT,
} from '@/constants/sites'
import { httpRequest } from '@/platform/http'
import type { SearchHit } from '@/types/search'
import { expectFields, type Fields, listOf } from '@/utils/json'
import { splitNames, textOf } from '@/utils/text'
import { attempt, withHeaders } from './site'

const PAGE_SIZE = 10

const TOKEN = '_m_h5_tk'
/**
 * A name counts just at the start or after a comma or semicolon, and its value ends at the next
 * separator or blank. This finds both cookies in a joined header without splitting it at the
 * commas inside dates.
 */
const TOKEN_COOKIES = /(?:^|[,;]\s*)(_m_h5_tk(?:_enc)?)=([^;,\s]+)/g

/** The cookies of one search; two searches at once must not change each other's token. */
type Jar = Map<string, string>

/** The log gives the names of errors, not their messages, which may repeat an address. */
const failure = (reason: string): Error => Object.assign(new Error(reason), { name: reason })

/** Asks the gateway as the site's own pages for phones do. */
async function requestDaMai(api: string, params: Fields, jar: Jar): Promise<Fields> {
  const client = { platform: '8', comboChannel: '2', dmChannel: DAMAI_CHANNEL }
  // This one string is both signed and sent. Serializing it twice, or changing it after signing,
  // could make the two differ.
  const data = JSON.stringify({ ...params, ...client })
  const t = String(Date.now())
  // From 'abc_17' this takes 'abc'. On the first request the jar is empty and so is the token.
  const [token = ''] = (jar.get(TOKEN) ?? '').split('_')
  const sign = bytesToHex(md5(utf8ToBytes([token, t, DAMAI_APP_KEY, data].join('&'))))
  const query = Object.entries({
    jsv: '2.7.5',
    appKey: DAMAI_APP_KEY,
    t,
    sign,
    api,
    v: '1.0',
    H5Request: 'true',
    type: 'originaljson',
    dataType: 'json',
    valueType: 'original',
    data,
  }).map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
  const answer = await httpRequest(
    `${DAMAI_BASE}/h5/${api}/1.0/?${query.join('&')}`,
    withHeaders({
      'User-Agent': PHONE_USER_AGENT,
      Referer: `${DAMAI_SITE}/shows/search.html`,
      Accept: 'application/json',
      Cookie: [...jar].map(([name, value]) => `${name}=${value}`).join('; '),
    }),
  )
  if (answer.status !== 200) throw failure(`DaMai HTTP ${answer.status}`)
  const cookies = answer.headers.get('set-cookie') ?? ''
  // Stores what the gateway sets, so the next request with the same jar carries it.
  for (const [, name, value] of cookies.matchAll(TOKEN_COOKIES)) jar.set(name, value)
  return expectFields(await answer.json())
}

/** "主演：甲；乙, 丙", the names searched for in tags. */
const namesOf = (cast: unknown): string[] =>
  typeof cast === 'string'
    ? splitNames(cast.replace(/<[^>]+>/g, '').replace(/^[^：]*：/, ''), /[;；,，]/)
    : []

/**
 * Takes the first date of a range: '2024.05.01-2024.05.03' gives '2024-05-01'. A time without a
 * full date gives an empty string.
 */
const dayOf = (time: unknown): string =>
  typeof time === 'string'
    ? (/\d{4}[.-]\d{2}[.-]\d{2}/.exec(time)?.[0].replaceAll('.', '-') ?? '')
    : ''

const readHit = (show: Fields): SearchHit => ({
  id: textOf(show.id),
  title: textOf(show.name).replace(/<[^>]+>/g, ''),
  subtitle: '',
  image: textOf(show.verticalPic).replace(/^\/\//, 'https://'),
  author: namesOf(show.actores || show.actors),
  publisher: '',
  pubdate: dayOf(show.showTime),
  type: COMMON.SHOW,
  origin: 'damai',
})

export async function searchDaMaiItem(keyword: string, pageIndex = 1): Promise<SearchHit[]> {
  // Without a key or channel there are no hits and no request is made.
  if (!DAMAI_APP_KEY || !DAMAI_CHANNEL) return []
  return attempt('SearchDaMaiItem', [], async () => {
    const jar: Jar = new Map()
    // Made for its cookies alone; the answer is not used.
    await requestDaMai('mtop.damai.wireless.search.discovery.bycity.get', { cityId: '0' }, jar)
    if (!jar.has(TOKEN)) throw failure('DaMai anonymous token was not received')

    const params = {
      cityId: 0,
      longitude: 0,
      latitude: 0,
      pageIndex,
      pageSize: PAGE_SIZE,
      keyword,
      sourceType: 11,
      returnItemOption: 4,
      distanceCityId: '0',
      option: 434,
    }
    const answer = await requestDaMai('mtop.damai.wireless.search.search', params, jar)
    const results = listOf(answer.ret).map(textOf)
    // One success entry among the results is enough. Otherwise the entries become the reason, or a
    // general text when there are none.
    if (!results.some((result) => result.startsWith('SUCCESS::'))) {
      throw failure(results.join('; ') || 'DaMai invalid search response')
    }
    // Shows without an id or with a blank name are dropped. The id is compared with null, so an id
    // of 0 is kept.
    return listOf(expectFields(answer.data ?? {}).projectInfo)
      .map(expectFields)
      .filter(({ id, name }) => (id ?? null) !== null && typeof name === 'string' && name.trim())
      .map(readHit)
  })
}
