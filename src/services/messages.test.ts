/*
 * Checks the version comparison on its own, then walks one signed-in user through fetching the
 * unread count and the remote configuration. The services are imported only once the fixture
 * server runs. The second test is one sequence over a shared store, so its steps depend on their
 * order: signed out, signed in, configuration replaced, configuration failing.
 */
import { afterAll, expect, it, vi } from 'vitest'
import { setAppVersion } from '@/platform/app-version.node'
import { store } from '@/state/store'
import { userConfigAtom } from '@/state/user-config'
import { proofOf, startServer } from './server-fixture'

const server = await startServer()
const { appleLogin } = await import('./account')
const { getUnReadMessageCount, isNewerVersion } = await import('./messages')

afterAll(server.stop)

it.each([
  ['1.10.0', '1.9.9', true],
  ['1.9.9', '1.10.0', false],
  ['2', '1.9', true],
  ['1.2.0', '1.2', false],
  ['1.2.0.1', '1.2', true],
  ['1.2', '1.2.1', false],
])('version %s after %s: %s', (version, than, newer) => {
  expect(isNewerVersion(version, than)).toBe(newer)
})

it('brings the unread messages and the remote configuration', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  expect(await getUnReadMessageCount()).toBe(false)
  const identityToken = proofOf('apple', 'ann')
  await appleLogin({ appleId: 'ann', email: '', nickname: 'Ann', identityToken })
  setAppVersion('0.9.12')
  const answer = await getUnReadMessageCount()
  expect(answer).toMatchObject({ total: 0, localVersion: '0.9.12' })
  expect(store.get(userConfigAtom)).toMatchObject({
    unread_count: 0,
    localVersion: '0.9.12',
    hasUpdate: true,
  })

  // The configuration lies on another server, which may be out of order alone.
  const realFetch = globalThis.fetch
  let given = Response.json({ version: 2 })
  // Only the configuration's address gets the prepared answer; other calls still reach the fixture
  // server.
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (input, init) =>
    String(input).includes('/config.json') ? given : realFetch(input, init),
  )
  expect(await getUnReadMessageCount()).not.toBe(false)
  const config = store.get(userConfigAtom)
  expect(config).toMatchObject({ version: 2, hasUpdate: true })
  given = new Response('', { status: 500 })
  // With this version a stray write would show: `localVersion` would change and `hasUpdate` would
  // turn false.
  setAppVersion('2.0.0')
  expect(await getUnReadMessageCount()).toBe(false)
  expect(store.get(userConfigAtom)).toEqual(config)
})
