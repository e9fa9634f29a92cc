import { noteClosedAccount } from '@/state/closed-accounts'
import { draftFeedAtom } from '@/state/note-draft'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { userSettingAtom, withoutOwner } from '@/state/user-setting'
import type { PasswordGrant, TokenGrant } from '@/types/server'
import { askServer, get, post, renewTokens } from './client'
import { AT_A_FORM, HttpError, logFailure } from './exchange'
import { userInfoOf } from './grant'
import { digestPassword } from './password'
import { currentSession, endSession, startSession } from './session'

export function afterLogin(grant: TokenGrant): Promise<void> {
  const { access_token, refresh_token } = grant
  return startSession({ ...userInfoOf(grant), access_token, refresh_token })
}

export const loginFailure = (error: unknown): Promise<void> => endSession(error)

/**
 * Every way to sign in. A failed one leaves the app signed out, unless somebody has signed in while
 * its answer was on the way.
 */
export async function signIn(path: string, body: object): Promise<TokenGrant> {
  const before = currentSession()
  try {
    const grant = await post<TokenGrant>(path, body, AT_A_FORM)
    if (!grant?.access_token || !grant.properties?.id) throw new Error('the answer names no user')
    if (!before.lasts()) throw new Error('another sign-in came first')
    await afterLogin(grant)
    return grant
  } catch (error) {
    if (before.lasts()) await loginFailure(error)
    throw error
  }
}

export function login(username: string, password: string): Promise<TokenGrant> {
  const grant: PasswordGrant = {
    grantType: 'password',
    username,
    password: digestPassword(password),
  }
  return signIn('token', grant)
}

export const emailLogin = (email: string, code: string, token: string): Promise<TokenGrant> =>
  signIn('email/token', { email, code, token })

export const appleLogin = (identity: {
  appleId: string
  email: string
  nickname: string
  /** Proves the Apple id to the server. */
  identityToken: string
}): Promise<TokenGrant> => signIn('apple/token', identity)

export const huaweiLogin = (identity: {
  unionId: string
  nickname: string
  /** Proves the union id to the server. */
  idToken: string
}): Promise<TokenGrant> => signIn('huawei/token', identity)

/** Ends a sign-in at the server. With an expired access token its refresh token would live on. */
async function endTokens(token: string, refreshToken: string): Promise<void> {
  const leave = (pass: string) => askServer({ method: 'GET', path: 'logout' }, pass, AT_A_FORM)
  try {
    await leave(token)
  } catch (error) {
    const expired = error instanceof HttpError && error.status === 401
    if (!expired || !refreshToken) throw error
    await leave((await renewTokens(refreshToken)).access_token)
  }
}

/** Signs out here at once; the server learns of it when it can. */
export async function logout(): Promise<void> {
  const { access_token, refresh_token } = store.get(userInfoAtom)
  const ended = endSession()
  if (access_token) {
    endTokens(access_token, refresh_token).catch((error: unknown) =>
      logFailure('logout error', error),
    )
  }
  await ended
}

/** The server removes all that it holds of the user, which may take a moment. */
const CLOSING_PATIENCE_MS = 30000

/**
 * Closes the account and signs out. False when the server has not closed it: then the record stays on
 * the device, otherwise it goes from there too.
 */
export async function deactivate(): Promise<boolean> {
  const session = currentSession()
  const answer = await get('deactivate', {}, { timeout: CLOSING_PATIENCE_MS }).catch(() => null)
  const closed = answer?.code === 200
  const kept: Promise<void>[] = []
  if (session.lasts()) {
    kept.push(endSession())
    if (closed) {
      kept.push(store.set(draftFeedAtom, ''))
      kept.push(store.set(userSettingAtom, withoutOwner(store.get(userSettingAtom))))
    }
  }
  if (closed) kept.push(noteClosedAccount(session.uid))
  for (const result of await Promise.allSettled(kept)) {
    if (result.status === 'rejected') logFailure('deactivate', result.reason)
  }
  return closed
}
