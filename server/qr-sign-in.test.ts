/*
 * Plays both sides of a sign-in by QR code over HTTP, each test against a server of its own. `ask`
 * speaks for the waiting device through the local page's routes, `act` for the phone with a user's
 * access token. The two are joined by the ticket, which the phone sends, while the device asks for
 * the state with its key. Expiry is tested by moving `clock.now`, not by waiting.
 */
import { expect, test } from 'vitest'
import { DEV_KEY, digest, startTestServer } from './test-server.js'

const MINUTE = 60_000

/** A server, a device that waits, and two users with phones. */
async function start() {
  const server = await startTestServer()
  // The user agent set here comes back to the phone as `client_ua` when it scans. Given headers
  // are spread last, so a test can add an `Origin` or a `Via`.
  const ask = async (path: string, body: object, headers: Record<string, string> = {}) => {
    const response = await fetch(`${server.address}/dev/qr-sign-in/${path}?key=${DEV_KEY}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', 'User-Agent': 'Browser 1', ...headers },
      body: JSON.stringify(body),
    })
    return { status: response.status, body: await response.json() }
  }
  const lin = await server.enter('lin@example.com')
  const wu = await server.enter('wu@example.com')
  const act = (step: string, ticket: string, { access_token } = lin) =>
    server.call(`qrlogin/${step}`, access_token, { ticket })
  return { ...server, ask, act, lin, wu }
}

test('a device is signed in once its code is scanned and allowed, and gets its sign-in once', async () => {
  const { ask, act, call, lin } = await start()
  const { ticket, key, picture } = (await ask('ticket', {})).body
  expect(ticket).toMatch(/^[a-z2-7]{26}$/)
  expect(picture).toMatch(/^data:image/)
  expect((await ask('state', { key })).body).toEqual({ state: 'waiting' })

  const scanned = { client_ip: '127.0.0.1', client_ua: 'Browser 1', expires_in: 180 }
  expect(await act('scan', ticket)).toEqual({ status: 200, body: scanned })
  expect((await ask('state', { key })).body).toEqual({ state: 'scanned' })
  // The answer may have been lost on its way to the phone.
  expect((await act('scan', ticket)).status).toBe(200)
  expect((await act('confirm', ticket)).status).toBe(200)
  // The second confirmation returns early and opens no second session, so there is still one grant
  // to fetch.
  expect((await act('confirm', ticket)).status).toBe(200)

  // Whoever photographs the code gets nothing.
  expect((await ask('state', { key: ticket })).body).toEqual({ state: 'expired' })
  // `look` clears the grant as it hands it out. The ticket stays confirmed, but without a grant
  // the next question is answered with `expired`.
  const { state, grant } = (await ask('state', { key })).body
  expect(state).toBe('confirmed')
  expect(grant.properties.id).toBe(lin.properties.id)
  expect(grant.access_token).not.toBe(lin.access_token)
  expect((await call(`users/${lin.properties.id}`, grant.access_token)).status).toBe(200)
  expect((await ask('state', { key })).body).toEqual({ state: 'expired' })
})

test('refuses whatever does not fit the state of a ticket', async () => {
  const { ask, act, clock, lin, wu } = await start()
  const issue = async () => (await ask('ticket', {})).body
  const { ticket, key } = await issue()
  const code = async (step: string, name = ticket, user = lin) => {
    const { status, body } = await act(step, name, user)
    if (status !== 200) expect(body).toEqual({ code: status, msg: expect.any(String) })
    return status
  }
  // A waiting ticket gives 409 before users are compared. Once lin has scanned it, wu gets 409 for
  // scanning but 403 for answering, as only answers go through `scannedBy`.
  expect(await code('confirm')).toBe(409)
  expect(await code('scan')).toBe(200)
  expect(await code('scan', ticket, wu)).toBe(409)
  expect(await code('confirm', ticket, wu)).toBe(403)
  expect(await code('reject', ticket, wu)).toBe(403)
  expect(await code('reject')).toBe(200)
  expect(await code('confirm')).toBe(409)
  expect((await ask('state', { key })).body).toEqual({ state: 'rejected' })

  const late = await issue()
  expect(await code('scan', late.ticket)).toBe(200)
  // A ticket lives while `until` is greater than now, so at exactly 180,000 ms it is deleted, and
  // its name is then as unknown as one never issued: 410.
  clock.now += 3 * MINUTE
  expect(await code('confirm', late.ticket)).toBe(410)
  expect((await ask('state', { key: late.key })).body).toEqual({ state: 'expired' })

  // Fails the pattern in the route, so it is not counted as a wrong guess.
  expect(await code('scan', 'not-a-ticket')).toBe(400)
  expect((await act('scan', ticket, { ...lin, access_token: '' })).status).toBe(401)
})

test('refusing takes back what was allowed, whose answer may not have reached the phone', async () => {
  const { ask, act, call, lin } = await start()
  const { ticket, key } = (await ask('ticket', {})).body
  await act('scan', ticket)
  await act('confirm', ticket)
  // Fetching removes the grant from the ticket but leaves the session there, by which `reject` can
  // still end it.
  const { grant } = (await ask('state', { key })).body
  expect((await act('reject', ticket)).status).toBe(200)
  expect((await call(`users/${lin.properties.id}`, grant.access_token)).status).toBe(401)
  expect((await ask('state', { key })).body).toEqual({ state: 'rejected' })
  expect((await act('confirm', ticket)).status).toBe(409)
})

test('guessing ends soon, for who guesses', async () => {
  const { ask, act, wu } = await start()
  // Gives 26 times `a` for 0 and 26 times `t` for 19: well formed, so they pass the pattern and
  // count as wrong. After 20 of them the limit, which is looked at before the ticket, refuses even
  // a real one.
  const guess = (number: number) => act('scan', String.fromCharCode(97 + number).repeat(26))
  for (let number = 0; number < 20; number++) expect((await guess(number)).status).toBe(410)
  const { ticket } = (await ask('ticket', {})).body
  expect((await act('scan', ticket)).status).toBe(429)
  expect((await act('scan', ticket, wu)).status).toBe(200)
})

test('a changed password or a closed account ends the new sign-in, fetched or not', async () => {
  const { ask, act, call, codeFor, lin, wu } = await start()
  // Returns the fetching as a function, so a test decides whether it happens before or after the
  // account changes.
  const allow = async (user: typeof lin) => {
    const { ticket, key } = (await ask('ticket', {})).body
    await act('scan', ticket, user)
    await act('confirm', ticket, user)
    return async () => (await ask('state', { key })).body
  }
  const works = async ({ access_token }: typeof lin) =>
    (await call(`users/${lin.properties.id}`, access_token)).status === 200

  const fetched = (await (await allow(lin))()).grant
  const unfetched = await allow(lin)
  expect(await works(fetched)).toBe(true)
  const { token } = (await call('email/code', '', { email: 'lin@example.com' })).body
  const code = await codeFor('lin@example.com')
  const reset = { email: 'lin@example.com', token, code, new_password: digest('new') }
  expect((await call('email/reset-password', '', reset)).status).toBe(200)
  expect(await works(fetched)).toBe(false)
  // The session was opened at the confirmation, so the reset ends it although the grant is still
  // handed out afterwards.
  expect(await works((await unfetched()).grant)).toBe(false)

  const left = await allow(wu)
  // Closing the account deletes the tickets its user has scanned, so the key finds nothing.
  await call('deactivate', wu.access_token)
  expect(await left()).toEqual({ state: 'expired' })
})

test('only the machine of the server sees the page of the waiting device', async () => {
  const { ask, address } = await start()
  expect((await ask('ticket', {}, { Origin: address })).status).toBe(200)
  expect((await ask('ticket', {}, { Origin: 'https://foreign.example' })).status).toBe(403)
  expect((await ask('ticket', {}, { Via: '1.1 proxy' })).status).toBe(403)
})

test('a flood of codes is stopped until the first ones have expired', async () => {
  const { ask, clock } = await start()
  const issue = async () => (await ask('ticket', {})).status
  // `issue` checks the number and adds the ticket without awaiting in between, so even parallel
  // requests are cut off at exactly 100, which leaves 10 refusals.
  const flood = await Promise.all(Array.from({ length: 110 }, issue))
  expect(flood.filter((status) => status === 429)).toHaveLength(10)
  clock.now += 3 * MINUTE
  expect(await issue()).toBe(200)
})
