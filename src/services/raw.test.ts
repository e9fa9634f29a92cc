/*
 * Starts a small HTTP server that plays an outside site, and asks it through the client's
 * functions for full addresses. The path chooses how the site behaves, and by default it echoes
 * method, address, headers and body as JSON, so the tests can check what was really sent. The
 * user's sign-in is put in the store to show that none of it leaks out.
 */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, expect, it, vi } from 'vitest'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { fetchRawBlob, get, getRaw, getRawJSON, postRawJSON } from './client'

/** An outside site; it shows what it was asked. */
const site = createServer(async (request, response) => {
  const path = request.url?.split('?')[0]
  if (path === '/silent') return
  if (path === '/gbk') {
    response.end(Buffer.from([0xbd, 0xfa, 0xbd, 0xad, 0x20, 0x3c, 0x62, 0x3e]))
    return
  }
  // A path that is a number sets the status, so /404 answers 404; /page and /search give NaN and
  // fall back to 200.
  response.writeHead(Number(path?.slice(1)) || 200)
  // The headers must leave before the body, or /stalls would look the same as /silent.
  response.flushHeaders()
  if (path === '/stalls') return
  let body = ''
  for await (const chunk of request) body += chunk
  const { method, url, headers } = request
  response.end(path === '/page' ? '<p>no JSON' : JSON.stringify({ method, url, headers, body }))
})
await new Promise<void>((resolve) => site.listen(0, '127.0.0.1', resolve))
const base = `http://127.0.0.1:${(site.address() as AddressInfo).port}`

afterAll(() => {
  // Requests to /silent and /stalls are never ended here, and close() alone waits for open
  // connections.
  site.closeAllConnections()
  site.close()
})

interface Expected {
  timeout?: number
  text?: boolean
  json?: boolean
}

it.each([
  ['an answer', '/200', { text: true, json: true }],
  ['a page', '/page', { text: true }],
  ['a status beside 200', '/201', {}],
  ['a missing page', '/404', {}],
  ['silence', '/silent', { timeout: 100 }],
  ['a body that stalls', '/stalls', { timeout: 300 }],
])('reads %s', async (_case, path, { timeout, text = false, json = false }: Expected) => {
  const log = vi.spyOn(console, 'warn').mockReturnValue()
  const address = `${base}${path}?api_key=s3cret`
  const answers = await Promise.all([
    getRaw(address, { timeout }),
    fetchRawBlob(address, { timeout }),
    getRawJSON(address, { timeout }),
    postRawJSON(address, { timeout, body: '{}' }),
  ])
  expect(answers.map((answer) => answer !== null)).toEqual([text, text, json, json])
  // Two warnings are expected even where all four calls give null.
  expect(log).toHaveBeenCalledTimes(json ? 0 : 2)
  expect(JSON.stringify(log.mock.calls)).not.toContain('s3cret')
})

it('reads pages in GBK', async () => {
  expect(await fetchRawBlob(`${base}/gbk`)).toBe('晋江 <b>')
})

it('sends what the caller gives and nothing of the app', async () => {
  await store.set(userInfoAtom, { access_token: 'token' })
  const headers = { Referer: `${base}/搜索/\n三体`, 'User-Agent': 'Reader' }
  const sent = await postRawJSON(`${base}/x`, { headers, body: 'a=1' })
  expect(sent).toMatchObject({ method: 'POST', body: 'a=1' })
  expect(sent).toHaveProperty('headers.user-agent', 'Reader')
  expect(sent).toHaveProperty('headers.referer', encodeURI(`${base}/搜索/\n三体`))
  expect(sent).not.toHaveProperty('headers.authorization')
})

it('asks a full address with the query as it is, and never renews the sign-in for it', async () => {
  const log = vi.spyOn(console, 'warn').mockReturnValue()
  await store.set(userInfoAtom, { access_token: 'token', refresh_token: 'next' })
  // The keyword is encoded already, so a second encoding would turn its %26 into %2526; page is
  // undefined and must drop out.
  const keyword = encodeURIComponent('三体 & 球')
  const answer = await get(`${base}/search`, { keyword, count: 5, page: undefined })
  expect(answer).toHaveProperty('url', `/search?keyword=${keyword}&count=5`)
  expect(answer).not.toHaveProperty('headers.authorization')
  await expect(get(`${base}/401`, { key: 's3cret' })).rejects.toMatchObject({ status: 401 })
  // fetch refuses an address that holds a password, and that failure must not bring it into the
  // log.
  expect(await getRawJSON(base.replace('//', '//li:s3cret@'))).toBeNull()
  expect(store.get(userInfoAtom).access_token).toBe('token')
  expect(JSON.stringify(log.mock.calls)).not.toContain('s3cret')
})
