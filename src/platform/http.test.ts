/*
 * Holds the direct way of asking outside sites and the browser's way through a relay to the same
 * expectations. A local server plays the outside site, and the path asked for decides how it
 * behaves: silent, moved, busy, slow, broken off, or echoing the request as JSON. Shared tests run
 * once for each way, and each starts its own. The others look at the turns of the relay, or at
 * `receive` alone with answers made by hand.
 */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { setTimeout as wait } from 'node:timers/promises'
import { afterAll, expect, it, vi } from 'vitest'
import { startTestServer } from '../../server/test-server'
import * as direct from './http'
import * as browser from './http.web'
import { isTimeout, receive } from './http-answer'
import { takeTurn } from './relay-turns'

const HALF = Buffer.alloc(50_000, 'a')

/** An outside site; "/moved" leads to the same site under its other name. */
const site = createServer(async (request, response) => {
  const { url, headers } = request
  if (url === '/silent') return
  if (url === '/moved') {
    // The handler reads `port` only when a request comes, by which time it has been set below.
    response.writeHead(302, { Location: `http://localhost:${port}/here?a=1` }).end()
  } else if (url === '/busy') {
    response.writeHead(429, { 'Retry-After': '7', 'Set-Cookie': ['a=1; Path=/', 'b=2'] }).end('{}')
  } else if (url === '/slow') {
    setTimeout(() => response.end(), 1200)
  } else if (url === '/large' || url === '/stalls') {
    // Both paths announce 100,000 bytes and send 50,000. `/large` sends the rest 50 ms later, so
    // that it comes in more than one piece; `/stalls` never does, and leaves the answer open.
    response.writeHead(200, { 'Content-Length': 2 * HALF.length }).write(HALF)
    if (url === '/large') await wait(50).then(() => response.end(HALF))
  } else {
    let body = ''
    for await (const chunk of request) body += chunk
    response.end(JSON.stringify({ url, headers, body }))
  }
})
// Port 0 lets the system choose a free one.
await new Promise<void>((resolve) => site.listen(0, resolve))
const { port } = site.address() as AddressInfo
const base = `http://127.0.0.1:${port}`

afterAll(() => {
  // `close` alone would wait for connections that are still open, such as those of unanswered
  // requests.
  site.closeAllConnections()
  site.close()
})

async function throughRelay() {
  // Both names are needed, as `/moved` leads from the first to the second.
  const relayHosts = [`127.0.0.1:${port}`, `localhost:${port}`]
  const { address, enter } = await startTestServer({ relayHosts })
  const { access_token } = await enter('lin@example.com')
  // A `URL` has the `origin` and `href` of a location, so it can stand in for one.
  vi.stubGlobal('window', { location: new URL(address) })
  browser.setRelay({ address: '/relay', token: async () => access_token })
  return browser.httpRequest
}

/**
 * Functions, so that the relay's server starts within the test that needs it.
 */
const PLATFORMS = [
  ['a phone', async () => direct.httpRequest],
  ['a browser', throughRelay],
] as const

it.each(PLATFORMS)('%s sends forms, and headers that hold any text', async (_name, start) => {
  const request = await start()
  const answer = await request(`${base}/form`, {
    method: 'POST',
    headers: { Referer: 'https://a.example/三体', Cookie: 'a=1', 'User-Agent': 'Reader' },
    body: new URLSearchParams({ q: 'a b&c' }),
  })
  // The site echoes what reached it. In the form, the space became "+" and "&" became "%26"; in
  // the referer, 三 became "%E4%B8%89", while the ASCII around it stayed as it was.
  expect(await answer.json()).toMatchObject({
    url: '/form',
    body: 'q=a+b%26c',
    headers: {
      'content-type': 'application/x-www-form-urlencoded;charset=UTF-8',
      'user-agent': 'Reader',
      cookie: 'a=1',
      referer: encodeURI('https://a.example/三体'),
    },
  })
})

it.each(PLATFORMS)('%s learns where an answer came from and what it says', async (_name, start) => {
  const request = await start()
  const moved = await request(`${base}/moved`, { headers: { Cookie: 'a=1', Authorization: 'b' } })
  expect([moved.status, moved.address]).toEqual([200, `http://localhost:${port}/here?a=1`])
  const { headers } = await moved.json<{ headers: Record<string, string> }>()
  // Cookies and credentials were meant for the first host. The redirect leads to another host
  // name, so neither may arrive there.
  expect([headers.cookie, headers.authorization]).toEqual([undefined, undefined])

  const busy = await request(`${base}/busy`)
  expect([busy.status, busy.headers.get('retry-after')]).toEqual([429, '7'])
  expect(busy.headers.get('set-cookie')).toBe('a=1; Path=/, b=2')
})

it.each(PLATFORMS)('%s follows a download', async (_name, start) => {
  const request = await start()
  const seen: (number | undefined)[][] = []
  const onProgress = (...progress: (number | undefined)[]) => seen.push(progress)
  const answer = await request(`${base}/large`, { onProgress })
  expect(await answer.bytes()).toHaveLength(100_000)
  expect(seen.length).toBeGreaterThan(1)
  // The last report has everything received, and as its total the length that the site announced.
  expect(seen.at(-1)).toEqual([100_000, 100_000])
})

it.each(PLATFORMS)('%s waits for no silence, at the start or in a body', async (_name, start) => {
  const request = await start()
  // No headers ever come, so the request itself fails. In the next case they do come, which lifts
  // the limit of 200 ms; the one of 300 ms runs on and ends the reading of the body.
  const silent = request(`${base}/silent`, { headersTimeout: 100 })
  expect(isTimeout(await silent.catch((error: unknown) => error))).toBe(true)

  const stalled = await request(`${base}/stalls`, { timeout: 300, headersTimeout: 200 })
  expect(isTimeout(await stalled.bytes().catch((error: unknown) => error))).toBe(true)

  const caller = new AbortController()
  // With a signal and no timeout, `receive` sets no limit of its own, so only the caller's abort
  // can end this reading.
  const given = await request(`${base}/stalls`, { signal: caller.signal })
  const read = given.text()
  caller.abort()
  await expect(read).rejects.toMatchObject({ name: 'AbortError' })
})

it('gives up no drawn picture for others that wait', async () => {
  const request = await throughRelay()
  const picture = request(`${base}/slow`, { timeout: 3000, isDrawing: true })
  // Gives the drawing time to get under way before the others ask for their turns.
  await wait(50)
  const ends = Array.from({ length: 5 }, () => takeTurn({ begin: () => {} }))
  await expect(picture).resolves.toMatchObject({ status: 200 })
  // A turn lasts until its end is called, so they are given back for whoever comes later.
  for (const end of ends) end()
})

it('takes no half of an answer for all of it', async () => {
  const answerOf = (headers: Record<string, string>) =>
    receive({}, async () => ({ response: new Response('half', { headers }) }))
  // "half" has 4 bytes where 8 are announced, and 4 < 8 counts as broken off. `text` notices it
  // too, since a known length makes it read bytes first.
  const broken = { 'Content-Length': '8' }
  await expect((await answerOf(broken)).bytes()).rejects.toThrow('broke off')
  await expect((await answerOf(broken)).text()).rejects.toThrow('broke off')
  // For a compressed body the announced length is that of the packed bytes, so nothing is compared
  // and the text passes.
  const compressed = { ...broken, 'Content-Encoding': 'gzip' }
  expect(await (await answerOf(compressed)).text()).toBe('half')
})

it('ends an answer that never does, for callers that set no limit', async () => {
  // The clock must be replaced before `receive` starts its timer. Only these two functions are
  // faked; everything else runs as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // A stream that neither delivers nor closes. Without signal or timeout, the default limit of
  // 60,000 ms is what ends the reading.
  const response = new Response(new ReadableStream())
  const answer = await receive({}, async () => ({ response }))
  const text = answer.text().catch(isTimeout)
  await vi.advanceTimersByTimeAsync(60_000)
  vi.useRealTimers()
  expect(await text).toBe(true)
})
