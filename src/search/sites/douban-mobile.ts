import {
  DESKTOP_USER_AGENT,
  DOUBAN_BASE,
  DOUBAN_INTERESTS_CK,
  DOUBAN_MOBILE_BASE,
  DOUBAN_MOVIE_BASE,
  DOUBAN_USER_CK,
} from '@/constants/sites'
import { exchange, HttpError } from '@/services/exchange'
import { expectFields, type Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { sleep } from '@/utils/timing'

/** Milliseconds between two requests for a user's marks; Douban shuts out whoever asks faster. */
export const PAGE_DELAY = 2000
const INTERESTS_PAGE_SIZE = 50

const PATIENCE_MS = 15000
const RETRIES = 3
const REFUSED_PAUSE_MS = 10000
const NETWORK_PAUSE_MS = 2000

export type DoubanCategory = 'book' | 'movie' | 'music' | 'drama' | 'game'
export type DoubanStatus = 'mark' | 'doing' | 'done'

export interface DoubanSuggestion {
  id: string
  title: string
  sub_title: string
  year: string
}

export class DoubanRequestError extends Error {
  constructor(
    message: string,
    /** Absent when the failure has none. */
    readonly status?: number,
  ) {
    super(message)
    this.name = 'DoubanRequestError'
  }
}

type Headers = Record<string, string>

async function request(address: string, headers: Headers = {}): Promise<string> {
  try {
    const answer = await exchange(address, {
      headers: { 'User-Agent': DESKTOP_USER_AGENT, ...headers },
      timeout: PATIENCE_MS,
    })
    return await answer.text()
  } catch (error) {
    if (!(error instanceof HttpError)) throw error
    throw new DoubanRequestError(`HTTP ${error.status} for ${address}`, error.status)
  }
}

/** Waits before the next try; an import shows it, for it may take a while. */
type Wait = (ms: number) => Promise<void>

async function requestWithRetry(
  address: string,
  headers?: Headers,
  wait: Wait = sleep,
): Promise<string> {
  for (let retry = 0; ; retry += 1) {
    try {
      return await request(address, headers)
    } catch (error) {
      const status = error instanceof DoubanRequestError ? error.status : undefined
      const refused = status === 403 || status === 429
      if (retry === RETRIES || (status !== undefined && !refused)) throw error
      await wait(refused ? REFUSED_PAUSE_MS * 2 ** retry : NETWORK_PAUSE_MS)
    }
  }
}

async function requestJSON(address: string, headers: Headers, wait?: Wait): Promise<Fields> {
  const text = await requestWithRetry(address, headers, wait)
  try {
    return expectFields(JSON.parse(text))
  } catch {
    throw new DoubanRequestError(`invalid JSON from ${address}`)
  }
}

const API = `${DOUBAN_MOBILE_BASE}/rexxar/api/v2`

/** What Douban shows of a user: `name` among others. */
export function getDoubanUser(uid: string, wait?: Wait): Promise<Fields> {
  const id = encodeURIComponent(uid)
  return requestJSON(
    `${API}/user/${id}?ck=${DOUBAN_USER_CK}&for_mobile=1`,
    { Referer: `${DOUBAN_MOBILE_BASE}/people/${id}/collection` },
    wait,
  )
}

/** One page of the works that a user has marked: the list `interests`, and their `total`. */
export function getDoubanInterests(
  uid: string,
  type: DoubanCategory,
  status: DoubanStatus,
  start = 0,
  count = INTERESTS_PAGE_SIZE,
  wait?: Wait,
): Promise<Fields> {
  const id = encodeURIComponent(uid)
  const query = `type=${type}&status=${status}&start=${start}&count=${count}`
  const list = status === 'mark' ? 'todo' : 'done'
  return requestJSON(
    `${API}/user/${id}/interests?${query}&ck=${DOUBAN_INTERESTS_CK}&for_mobile=1`,
    { Referer: `${DOUBAN_MOBILE_BASE}/people/${id}/${type}/${list}` },
    wait,
  )
}

/** The feed of a user's latest marks, as RSS. */
export const getDoubanRss = (uid: string, wait?: Wait): Promise<string> =>
  requestWithRetry(`${DOUBAN_BASE}/feed/people/${encodeURIComponent(uid)}/interests`, {}, wait)

/** What Douban knows of a film or series. */
export async function getDoubanSubjectDetail(id: string): Promise<Fields> {
  const subject = encodeURIComponent(id)
  const text = await request(`${API}/movie/${subject}?ck=&for_mobile=1`, {
    Referer: `${DOUBAN_MOBILE_BASE}/movie/subject/${subject}/`,
  })
  return expectFields(JSON.parse(text))
}

/** The films and series that Douban suggests for the beginning of a title. */
export async function searchDoubanSuggest(q: string): Promise<DoubanSuggestion[]> {
  const text = await request(`${DOUBAN_MOVIE_BASE}/j/subject_suggest?q=${encodeURIComponent(q)}`, {
    Referer: `${DOUBAN_MOVIE_BASE}/`,
  })
  const list: unknown = JSON.parse(text)
  if (!Array.isArray(list)) throw new DoubanRequestError(`unexpected suggest response for ${q}`)
  return list.map((entry) => {
    const { id, title, sub_title, year } = expectFields(entry)
    return {
      id: textOf(id),
      title: textOf(title),
      sub_title: textOf(sub_title),
      year: textOf(year),
    }
  })
}
