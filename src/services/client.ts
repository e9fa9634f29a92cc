import { API_BASE, RELAY_URL } from '@/constants/settings'
import { t } from '@/i18n/i18n'
import { decodeGbk } from '@/platform/gbk'
import { setRelay } from '@/platform/http'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import type { Envelope, RefreshGrant, TokenGrant } from '@/types/server'
import { showMsg } from '@/utils/toast'
import {
  exchange,
  HttpError,
  logFailure,
  type RequestOptions,
  type ServerOptions,
} from './exchange'
import { userInfoOf } from './grant'
import { withKey } from './request-keys'
import { currentSession, endSession, writeUserInfo } from './session'

interface Question {
  method: 'GET' | 'POST' | 'DELETE'
  path: string
  query?: string
  body?: object
}

/** What ends with a screen has no other limit, and an answer that breaks off there may never end. */
const PATIENCE_MS = 60_000

/** Asks the app's server once, with a given access token or none. */
export async function askServer<T>(
  { method, path, query = '', body }: Question,
  token: string,
  options: RequestOptions = {},
): Promise<T> {
  const headers = {
    ...options.headers,
    'Content-Type': 'application/json',
    'Accept-Encoding': 'gzip',
    ...(token && { Authorization: token }),
  }
  const response = await exchange(
    `${API_BASE}/${path}${query}`,
    { timeout: options.signal ? undefined : PATIENCE_MS, ...options, headers },
    { method, body: body && JSON.stringify(body) },
  )
  return response.json()
}

const RENEWAL_PATIENCE_MS = 15000

/** Whatever else fails may lie on the way or pass by; the sign-in is still good then. */
const REFUSALS = [400, 401, 403]

/** New tokens for a refresh token, whoever is signed in. */
export function renewTokens(refreshToken: string): Promise<TokenGrant> {
  const body: RefreshGrant = { grantType: 'refresh_token', refresh_token: refreshToken }
  const question: Question = { method: 'POST', path: 'token', body }
  return askServer(question, '', { timeout: RENEWAL_PATIENCE_MS })
}

let onSignInRefused: (() => void) | null = null

/** The shell tells the user why they are signed out, and leads them back. */
export function setSignInRefusalListener(listener: (() => void) | null): void {
  onSignInRefused = listener
}

async function exchangeToken(refreshToken: string): Promise<void> {
  const session = currentSession()
  try {
    const grant = await renewTokens(refreshToken)
    const { access_token, refresh_token, properties } = grant
    if (!access_token || !session.lasts()) return
    // Another device may have changed the profile.
    const profile = properties?.id === session.uid ? userInfoOf(grant) : {}
    const isStored = await writeUserInfo({ ...profile, access_token, refresh_token })
    // The next start then has the old one, which stays good until the new one is used.
    if (!isStored && session.lasts()) void writeUserInfo({ refresh_token: refreshToken })
  } catch (error) {
    logFailure('token renewal', error)
    if (!(error instanceof HttpError) || !REFUSALS.includes(error.status)) return
    // Another tab of the browser may have used the refresh token first, and stored the next one.
    const { uid, access_token, refresh_token } = await userInfoAtom.stored()
    if (!session.lasts()) return
    if (uid === session.uid && refresh_token && refresh_token !== refreshToken) {
      void writeUserInfo({ access_token, refresh_token })
    } else {
      void endSession(error)
      if (onSignInRefused) onSignInRefused()
      else showMsg(t('login_only'))
    }
  }
}

let renewal: { refreshToken: string; end: Promise<void> } | undefined

/** One renewal at a time for each sign-in; whoever needs it meanwhile waits for its end. */
function renewToken(): Promise<void> {
  const refreshToken = store.get(userInfoAtom).refresh_token
  if (renewal?.refreshToken === refreshToken) return renewal.end
  const end = exchangeToken(refreshToken).finally(() => {
    if (renewal?.end === end) renewal = undefined
  })
  renewal = { refreshToken, end }
  return end
}

/** The access token, renewed when it is still the one that was refused. */
async function getToken(refused?: string): Promise<string> {
  const { uid, token } = currentSession()
  // A device that has lost its secrets still knows the user: that sign-in ends with a refusal too.
  if (uid && token === refused) await renewToken()
  return currentSession().token
}

setRelay({ address: RELAY_URL, token: getToken })

/** With these a 401 refuses the sign-in itself. */
const SIGN_IN_PATH = /(^|\/)token$/

async function askWithRenewal<T>(question: Question, options: RequestOptions): Promise<T | null> {
  const session = currentSession()
  try {
    return await askServer<T>(question, session.token, options)
  } catch (error) {
    const expired = error instanceof HttpError && error.status === 401
    if (!expired || SIGN_IN_PATH.test(question.path)) throw error
  }
  const token = await getToken(session.token)
  // Whoever has signed in meanwhile must not send what the user before wanted.
  if (!session.lasts() || token === session.token) return null
  return askServer<T>(question, token, options)
}

/**
 * The parsed answer, whatever its code. Null when the sign-in has ended or could not be renewed,
 * which callers take for a failure; any other failure rejects.
 */
async function request<T>(
  question: Question,
  { once, ...options }: ServerOptions = {},
): Promise<T | null> {
  const ask = (headers = options.headers) => askWithRenewal<T>(question, { ...options, headers })
  try {
    if (!once) return await ask()
    return await withKey([currentSession().uid, question], (key) =>
      ask({ ...options.headers, 'Idempotency-Key': key }),
    )
  } catch (error) {
    logFailure(`${question.method} ERROR`, error, question.path)
    throw error
  }
}

export type Query = Record<string, string | number | undefined>

const queryText = (query: Query, encode: (text: string) => string = String): string =>
  Object.entries(query)
    .flatMap(([key, value]) =>
      value === undefined ? [] : [`${encode(key)}=${encode(String(value))}`],
    )
    .join('&')

/**
 * Asks the app's server by a path, or an outside site by a full address. The query of a path is
 * encoded here; that of an outside address comes encoded as the site wants it.
 */
export async function get<T = Envelope>(
  path: string,
  query: Query = {},
  options?: ServerOptions,
): Promise<T | null> {
  if (!path.startsWith('http')) {
    const text = `?${queryText(query, encodeURIComponent)}`
    return request<T>({ method: 'GET', path, query: text }, options)
  }
  try {
    const response = await exchange(`${path}?${queryText(query)}`, options ?? {})
    return await response.json()
  } catch (error) {
    logFailure('GET ERROR', error, path)
    throw error
  }
}

export const post = <T = Envelope>(
  path: string,
  body: object = {},
  options?: ServerOptions,
): Promise<T | null> => request<T>({ method: 'POST', path, body }, options)

export const del = <T = Envelope>(path: string, options?: RequestOptions): Promise<T | null> =>
  request<T>({ method: 'DELETE', path }, options)

/** For requests whose empty answer must not pass as done. */
export function expectAnswer<T extends object>(answer: T | null): T {
  if (answer === null) throw new Error('the server did not get to it')
  return answer
}

/** The text of an outside page; null on any failure. */
export const getRaw = (address: string, options: RequestOptions = {}): Promise<string | null> =>
  exchange(address, options)
    .then((response) => response.text())
    .catch(() => null)

/** The same for pages in the Chinese character set GBK. */
export const fetchRawBlob = (
  address: string,
  options: RequestOptions = {},
): Promise<string | null> =>
  exchange(address, options)
    .then(async (answer) => decodeGbk(await answer.bytes()))
    .catch(() => null)

async function rawJson<T>(
  method: 'GET' | 'POST',
  address: string,
  { body, ...options }: RequestOptions & { body?: string },
): Promise<T | null> {
  try {
    const response = await exchange(address, options, { method, body })
    return await response.json()
  } catch (error) {
    logFailure(`${method} ERROR`, error, address)
    return null
  }
}

/** The parsed answer of an outside site; null on any failure. */
export const getRawJSON = <T = unknown>(
  address: string,
  options: RequestOptions = {},
): Promise<T | null> => rawJson<T>('GET', address, options)

/** The same for a POST; the body goes as it is. */
export const postRawJSON = <T = unknown>(
  address: string,
  options: RequestOptions & { body?: string } = {},
): Promise<T | null> => rawJson<T>('POST', address, options)
