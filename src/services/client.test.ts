/*
 * Checks how the client keeps, renews and ends a sign-in when tokens run out, answers come late or
 * get lost, and others sign in meanwhile. Before each test `ann` signs in with the server's clock
 * at zero; a test then moves `server.clock.ahead` to age her tokens, or replaces `fetch` to delay
 * or break single requests while the rest reach the server. The outcome is read from the store and
 * from `toasts`.
 */
import { afterAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { secureStore } from '@/platform/secure-store'
import { sharedListsVersionAtom } from '@/state/shared-lists-version'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { setToastHost } from '@/utils/toast'
import { proofOf, startServer } from './server-fixture'

const server = await startServer()
const { appleLogin, deactivate, login, logout } = await import('./account')
const { get, post, renewTokens } = await import('./client')
const { endingWith } = await import('./exchange')
const { modifyNickname } = await import('./profile')
const { createSharedList, getSharedLists } = await import('./shared-lists')

const HOUR = 60 * 60_000
/**
 * Kept before a test replaces `fetch`, so that a replacement can pass requests on without calling
 * itself.
 */
const realFetch = globalThis.fetch
const toasts: string[] = []
const me = () => store.get(userInfoAtom)

const signIn = (appleId: string) =>
  appleLogin({ appleId, email: '', nickname: appleId, identityToken: proofOf('apple', appleId) })

/** Keeps requests for a path of the server back until the test lets them go, or lets them fail. */
function hold(path: string) {
  // A promise runs its executor at once, so `go` is already the working function when it is
  // returned, and `fetch` is replaced before the caller's next line.
  let go = (_failure?: Error) => {}
  const gate = new Promise<void>((resolve, reject) => {
    go = (failure) => (failure ? reject(failure) : resolve())
  })
  const arrived = new Promise<void>((resolve) => {
    vi.spyOn(globalThis, 'fetch').mockImplementation(async (input, init) => {
      // The whole path has to match: holding `token` stops renewals and password logins, but lets
      // `apple/token` through, by which `signIn` works.
      if (new URL(String(input)).pathname === `/api/${path}`) {
        resolve()
        await gate
      }
      return realFetch(input, init)
    })
  })
  return { go, arrived }
}

beforeEach(async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  setToastHost({
    showMsg: (text) => toasts.push(text),
    showLoading: async () => {},
    updateLoading: () => {},
  })
  toasts.length = 0
  // Set back before the sign-in, so that the new tokens count from zero.
  server.clock.ahead = 0
  await signIn('ann')
})

afterAll(server.stop)

describe('when the access token has ended', () => {
  // Runs after the outer hook: the tokens date from hour 0 and are used at hour 3, when the access
  // token has ended and the refresh token is still good.
  beforeEach(() => {
    server.clock.ahead = 3 * HOUR
  })

  it('renews it once for five requests that all succeed', async () => {
    const spy = vi.spyOn(globalThis, 'fetch')
    const asked = Array.from({ length: 5 }, () => get('message/get_count'))
    for (const answer of await Promise.all(asked)) expect(answer?.code).toBe(200)
    const renewals = spy.mock.calls.filter(([address]) => String(address).endsWith('/api/token'))
    expect(renewals).toHaveLength(1)
    expect(await post('user/avatar', { avatar: '#DD3B44' })).toMatchObject({ code: 200 })
  })

  it('learns what another device has changed of the profile', async () => {
    server.clock.ahead = 0
    const { access_token } = me()
    // Sent past the client, so the store still says `ann` until a renewal brings the profile
    // along.
    await fetch(`${server.address}/api/user/nickname`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Authorization: access_token },
      body: '{"nickname":"Ann B."}',
    })
    expect(me().nickname).toBe('ann')
    server.clock.ahead = 3 * HOUR
    await get('message/get_count')
    expect(me()).toMatchObject({ nickname: 'Ann B.', wxInfo: {} })
  })

  it('signs out once, with one toast, when the server refuses to renew it', async () => {
    // By now the refresh token is refused as well. The five requests wait for the same renewal, so
    // the session ends once and they all get null.
    server.clock.ahead = 5000 * HOUR
    const asked = Array.from({ length: 5 }, () => get('message/get_count'))
    expect(await Promise.all(asked)).toEqual(Array(5).fill(null))
    expect(me()).toMatchObject({ uid: '', status: 'USERS_LOGOUT' })
    expect(toasts).toEqual(['请先登录'])
  })

  it('still ends the refresh token with the sign-in', async () => {
    // Read before `logout` empties the store. Its request meets a 401, renews the tokens and asks
    // again, all after `logout` has returned, hence the waiting.
    const { refresh_token } = me()
    await logout()
    await vi.waitFor(() =>
      expect(renewTokens(refresh_token)).rejects.toMatchObject({ status: 401 }),
    )
  })

  it('signs out when the device has lost the tokens', async () => {
    // The uid stays, and that alone makes the client try a renewal with an empty token, whose
    // refusal ends the sign-in.
    await store.set(userInfoAtom, { access_token: '', refresh_token: '' })
    expect(await get('message/get_count')).toBeNull()
    expect(me().uid).toBe('')
  })

  it.each(['a lost network', 'a failing server'])('keeps the sign-in through %s', async (cause) => {
    const renewal = vi.spyOn(globalThis, 'fetch').mockImplementation(async (input, init) => {
      if (!String(input).endsWith('/api/token')) return realFetch(input, init)
      // Neither a 502 nor a `TypeError` is among the refusals, so the session outlasts both.
      if (cause === 'a failing server') return new Response('', { status: 502 })
      throw new TypeError('fetch failed')
    })
    expect(await get('message/get_count')).toBeNull()
    expect(me().uid).not.toBe('')
    expect(toasts).toEqual([])
    renewal.mockRestore()
    expect(await get('message/get_count')).toMatchObject({ code: 200 })
  })

  it('keeps the old refresh token on a full device, for the next start', async () => {
    const { refresh_token, access_token } = me()
    vi.spyOn(secureStore, 'set').mockRejectedValue(new Error('there is no room left'))
    // At hour 3 the new pair can't be stored, so the old refresh token is put back beside the new
    // access token. At hour 6 that access token has ended too, and the old refresh token must work
    // once more.
    for (const hours of [3, 6]) {
      server.clock.ahead = hours * HOUR
      expect(await get('message/get_count')).toMatchObject({ code: 200 })
    }
    expect(me().access_token).not.toBe(access_token)
    expect(await userInfoAtom.stored()).toMatchObject({ refresh_token })
    expect(await renewTokens(refresh_token)).toMatchObject({ properties: { id: me().uid } })
  })

  it('takes the one that another tab has stored', async () => {
    const old = me()
    const { access_token, refresh_token } = await signIn('ann')
    // The store gets a refresh token that will be refused; the good pair then goes straight to the
    // device, where the client looks before it gives the sign-in up.
    await store.set(userInfoAtom, { access_token: old.access_token, refresh_token: 'used up' })
    await secureStore.set('nm_access_token', access_token)
    await secureStore.set('nm_refresh_token', refresh_token)
    expect(await get('message/get_count')).toMatchObject({ code: 200 })
    expect(me()).toMatchObject({ uid: old.uid, refresh_token })
  })
})

describe('a late answer leaves whoever has signed in since alone', () => {
  const signInAsBob = async () => {
    const { properties } = await signIn('bob')
    return { ...me(), uid: properties.id }
  }

  // After 3 hours the late renewal succeeds, after 5000 it is refused. Either way the session it
  // began in is over, so it neither stores tokens nor signs Bob out.
  it.each([3, 5000])('after a renewal that %i hours have made due', async (hours) => {
    server.clock.ahead = hours * HOUR
    const token = hold('token')
    const renamed = modifyNickname('Ann the second')
    await token.arrived
    const bob = await signInAsBob()
    token.go()
    expect(await renamed).toEqual({ error: '系统错误' })
    expect(me()).toEqual(bob)
    expect(toasts).toEqual([])
  })

  it('after a change of the profile', async () => {
    const nickname = hold('user/nickname')
    const renamed = modifyNickname('Ann the third')
    await nickname.arrived
    const bob = await signInAsBob()
    nickname.go()
    await renamed
    expect(me()).toEqual(bob)
  })

  it('after a sign-out', async () => {
    const farewell = hold('logout')
    // Returns although its request is still held back.
    await logout()
    await farewell.arrived
    const bob = await signInAsBob()
    farewell.go(new TypeError('fetch failed'))
    expect(await get('message/get_count')).toMatchObject({ code: 200 })
    expect(me()).toEqual(bob)
  })

  it('after a refused sign-in', async () => {
    const token = hold('token')
    const refused = login('nobody', 'wrong')
    await token.arrived
    const bob = await signInAsBob()
    token.go()
    await expect(refused).rejects.toThrow()
    expect(me()).toEqual(bob)
  })
})

it('makes one of what is asked for again for want of an answer, and another after it', async () => {
  const make = () => createSharedList({ title: '一起读' })
  const count = async () => (await getSharedLists()).data?.length
  const version = store.get(sharedListsVersionAtom)
  for (const failure of ['the connection breaks', 'a proxy gives up']) {
    vi.spyOn(globalThis, 'fetch').mockImplementationOnce(async (input, init) => {
      // The server has done its work before the answer is lost, so only the repeated idempotency
      // key prevents a second list. Two lost tries and an answered one make one list; the call
      // after that gets a new key and makes the second.
      await realFetch(input, init)
      if (failure === 'a proxy gives up') return new Response('', { status: 504 })
      throw new TypeError('fetch failed')
    })
    expect(await make()).toEqual({ error: 'network' })
  }
  expect(await count()).toBe(1)
  const { data } = await make()
  expect((await getSharedLists()).data).toMatchObject([{ id: data?.id }])
  expect(store.get(sharedListsVersionAtom)).toBe(version + 1)
  await make()
  expect(await count()).toBe(2)
})

it('gives up an answer that nobody else would end', async () => {
  vi.useFakeTimers()
  const { arrived } = hold('message/get_count')
  const asked = endingWith(new AbortController().signal, () => get('message/get_count'))
  // Attached before the clock moves, so that the rejection finds a handler.
  const end = expect(asked).rejects.toMatchObject({ name: 'TimeoutError' })
  await arrived
  await vi.advanceTimersByTimeAsync(60_000)
  await end
  vi.useRealTimers()
})

it('tells whoever closes their account nothing of a refused sign-in', async () => {
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (input, init) => {
    // The account is closed on the server, but `deactivate` hasn't heard yet. As it ended the
    // session before asking, this request goes out without a user and its 401 raises no toast.
    const answer = await realFetch(input, init)
    // A sync, say, that goes on until the app knows that the account is closed.
    if (String(input).includes('/api/deactivate')) await get('message/get_count')
    return answer
  })
  expect(await deactivate()).toBe(true)
  expect(toasts).toEqual([])
})
