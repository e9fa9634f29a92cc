import { noteAnswer, noteClosing } from '@/state/closed-accounts'
import { store } from '@/state/store'
import { type UserInfo, userInfoAtom } from '@/state/user-info'
import { userSettingAtom, withoutOwner } from '@/state/user-setting'
import type { Envelope, PasswordGrant, TokenGrant } from '@/types/server'
import { askServer, post, renewTokens } from './client'
import { AT_A_FORM, HttpError, logFailure, ONCE_AT_A_FORM, type ServerOptions } from './exchange'
import { userInfoOf } from './grant'
import { digestPassword } from './password'
import { currentSession, endSession, startSession } from './session'

/**
 * Every way to sign in. A failed one leaves the app signed out, unless somebody has signed in while
 * its answer was on the way.
 */
export async function signIn(
  path: string,
  body: object,
  options: ServerOptions = AT_A_FORM,
): Promise<TokenGrant> {
  const before = currentSession()
  try {
    const grant = await post<TokenGrant>(path, body, options)
    if (!grant?.access_token || !grant.properties?.id) throw new Error('the answer names no user')
    if (!before.lasts()) throw new Error('another sign-in came first')
    const { access_token, refresh_token } = grant
    await startSession({ ...userInfoOf(grant), access_token, refresh_token })
    return grant
  } catch (error) {
    if (before.lasts()) await endSession(error)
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
  signIn('email/token', { email, code, token }, ONCE_AT_A_FORM)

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

type Tokens = Pick<UserInfo, 'access_token' | 'refresh_token'>

/**
 * The last request of a sign-in that has ended here. With an expired access token its refresh token
 * would live on.
 */
async function takeLeave(
  path: 'logout' | 'deactivate',
  { access_token, refresh_token }: Tokens,
  options = AT_A_FORM,
): Promise<Envelope> {
  const ask = (token: string) => askServer<Envelope>({ method: 'GET', path }, token, options)
  try {
    return await ask(access_token)
  } catch (error) {
    const expired = error instanceof HttpError && error.status === 401
    if (!expired || !refresh_token) throw error
    return ask((await renewTokens(refresh_token)).access_token)
  }
}

/** Signs out here at once; the server learns of it when it can. */
export async function logout(): Promise<void> {
  const user = store.get(userInfoAtom)
  const ended = endSession()
  if (user.access_token) {
    takeLeave('logout', user).catch((error: unknown) => logFailure('logout error', error))
  }
  await ended
}

/** The server removes all that it holds of the user, which may take a moment. */
const CLOSING_PATIENCE_MS = 30000

/**
 * Signs out, which `onSignedOut` hears, and closes the account. False when the server has not closed it:
 * then the record stays on the device, otherwise it goes from there too. Rejects, with nothing done, on a
 * device that could not remember to do so.
 */
export async function deactivate(onSignedOut = () => {}): Promise<boolean> {
  await noteClosing(store.get(userInfoAtom).uid)
  const user = store.get(userInfoAtom)
  // Before the request: what else is under way would take the closed account for a refused sign-in.
  const kept = [endSession()]
  const after = currentSession()
  onSignedOut()
  const answer = await takeLeave('deactivate', user, { timeout: CLOSING_PATIENCE_MS }).catch(
    (error: unknown) => logFailure('deactivate', error),
  )
  const closed = answer?.code === 200
  kept.push(noteAnswer(user.uid, closed))
  if (closed && after.lasts()) {
    kept.push(store.set(userSettingAtom, withoutOwner(store.get(userSettingAtom))))
  }
  for (const result of await Promise.allSettled(kept)) {
    if (result.status === 'rejected') logFailure('deactivate', result.reason)
  }
  return closed
}
