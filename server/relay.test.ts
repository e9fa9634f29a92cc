import { once } from 'node:events'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { createServer, type IncomingMessage, request, type ServerResponse } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { askOutside } from './relay-request.js'
import { startTestServer } from './test-server.js'

/** An outside site on this machine. */
async function startSite(answer: (request: IncomingMessage, response: ServerResponse) => void) {
  const site = createServer(answer).listen(0, '127.0.0.1')
  await new Promise((resolve) => site.once('listening', resolve))
  onTestFinished(() => {
    site.closeAllConnections()
    site.close()
  })
  const address = site.address()
  return `127.0.0.1:${typeof address === 'object' && address?.port}`
}

test('an outside site is asked with the headers of the app, and answers in full', async () => {
  const host = await startSite((request, response) => {
    const { cookie, authorization, referer, 'x-relay-url': own } = request.headers
    if (request.url === '/moved') {
      response.writeHead(302, { Location: `http://${host}/here` }).end()
    } else if (request.url === '/away') {
      response
        .writeHead(302, { Location: `http://localhost/`, 'Set-Cookie': ['a=1', 'b=\u00e9'] })
        .end()
    } else {
      response.writeHead(418, { 'Content-Type': 'text/html; charset=gbk', 'Set-Cookie': 'c=1' })
      request.on('data', (data) => response.write(data))
      request.on('end', () =>
        response.end(JSON.stringify([request.method, cookie, authorization, referer, own])),
      )
    }
  })
  const { address, enter } = await startTestServer({ relayHosts: [host] })
  const { access_token } = await enter('lin@example.com')
  const relay = (path: string, headers: Record<string, string> = {}, init: RequestInit = {}) =>
    fetch(`${address}/relay`, {
      ...init,
      headers: {
        Authorization: access_token,
        Cookie: 'own=1',
        'X-Relay-Url': `http://${host}${path}`,
        'X-Relay-Headers': JSON.stringify(headers),
      },
    })

  const plain = await relay(
    '/',
    { Referer: 'http://a/', Host: 'b' },
    { method: 'POST', body: 'hi' },
  )
  expect([plain.status, plain.headers.get('x-relay-status')]).toEqual([418, '418'])
  expect(plain.headers.get('content-type')).toBe('text/html; charset=gbk')
  expect(plain.headers.get('set-cookie')).not.toContain('c=1')
  expect(await plain.text()).toBe('hi["POST",null,null,"http://a/",null]')

  expect(await (await relay('/moved', { Cookie: 'a=1' })).text()).toBe(
    '["GET","a=1",null,null,null]',
  )

  const away = await relay('/away')
  expect(away.status).toBe(302)
  expect(away.headers.get('location')).toBeNull()
  expect(JSON.parse(away.headers.get('x-relay-headers') ?? '')).toMatchObject({
    location: 'http://localhost/',
    'set-cookie': 'a=1, b=\u00e9',
  })
})

test('nothing but the named hosts is asked, and no private address by its name', async () => {
  const host = await startSite((_request, response) => response.end('inside'))
  const port = host.split(':')[1]
  const { address, enter } = await startTestServer({
    relayHosts: ['localhost', '127.0.0.1', '*.example.com', '127.0.0.1:1'],
  })
  const { access_token } = await enter('lin@example.com')
  const ask = async (url: string, token = access_token) => {
    const headers = { Authorization: token, 'X-Relay-Url': url }
    const response = await fetch(`${address}/relay`, { headers })
    expect(response.headers.get('x-relay-status')).toBeNull()
    return response.status
  }
  for (const url of [
    `http://${host}/`,
    'http://localhost/',
    'http://127.0.0.1/',
    'http://0x7f000001/',
    'http://[::ffff:127.0.0.1]/',
    `http://a.example.com:${port}/`,
    'http://example.com.evil.test/',
    'http://user:pass@a.example.com/',
    'file:///etc/passwd',
  ]) {
    expect(await ask(url), url).toBe(403)
  }
  expect(await ask('http://127.0.0.1:1/')).toBe(502)
  expect(await ask('no address')).toBe(400)
  expect(await ask(`http://${host}/`, 'x')).toBe(401)
})

test('nobody is asked for a body before the sign-in', async () => {
  const { address } = await startTestServer()
  const asked = request(`${address}/relay`, { method: 'POST', headers: { 'Content-Length': 99 } })
  onTestFinished(() => void asked.destroy())
  asked.flushHeaders()
  const [answer] = await once(asked, 'response')
  expect(answer.statusCode).toBe(401)
})

test('a picture needs the cookie of the sign-in, and is never a page', async () => {
  const host = await startSite((request, response) => {
    const type = request.headers.referer === 'http://books/' ? 'image/png' : 'text/html'
    response.writeHead(200, { 'Content-Type': type }).end('picture')
  })
  const { address, call, codeFor } = await startTestServer({ relayHosts: [host] })
  const email = 'lin@example.com'
  const { token } = (await call('email/code', '', { email })).body
  const signIn = await fetch(`${address}/api/email/token`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ email, token, code: await codeFor(email) }),
  })
  const setCookie = signIn.headers.get('set-cookie') ?? ''
  expect(setCookie).toMatch(/; Path=\/relay; .*HttpOnly; SameSite=Strict/)

  const show = async (referer: string, cookie = setCookie.split(';')[0] ?? '') => {
    const query = new URLSearchParams({ url: `http://${host}/a.png`, referer })
    return fetch(`${address}/relay/image?${query}`, { headers: { Cookie: cookie } })
  }
  expect(await (await show('http://books/')).text()).toBe('picture')
  expect((await show('')).status).toBe(502)
  expect((await show('http://books/', '')).status).toBe(401)
  await call('logout', (await signIn.json()).access_token)
  expect((await show('http://books/')).status).toBe(401)
})

test('a site that changes the protocol, or falls silent in its answer, holds up nobody', async () => {
  const host = await startSite(({ url, socket }, response) => {
    if (url === '/switch') {
      socket.write('HTTP/1.1 101 Switching Protocols\r\nUpgrade: x\r\nConnection: Upgrade\r\n\r\n')
    } else if (url === '/101') {
      socket.write('HTTP/1.1 101 Switching Protocols\r\n\r\n')
    } else if (url !== '/silent') {
      response.writeHead(200).write('half')
    }
  })
  const ask = (path: string) =>
    askOutside(
      new URL(`http://${host}${path}`),
      { method: 'GET', headers: {} },
      { hosts: [host] },
      { headers: 300, body: 100 },
    )
  await expect(ask('/switch')).rejects.toMatchObject({ status: 502 })
  await expect(ask('/101')).rejects.toMatchObject({ status: 502 })
  await expect(ask('/silent')).rejects.toMatchObject({ status: 504 })
  await expect((await ask('/stalls')).body.toArray()).rejects.toThrow('silent')
})

test('a redirect away from https gets no secrets', async () => {
  const keys: unknown[] = []
  const standIn = await startSite(({ headers }, response) => {
    keys.push(headers.authorization)
    response.writeHead(keys.length > 1 ? 200 : 302, { Location: 'http://a.example/' }).end()
  })
  await askOutside(
    new URL('https://a.example/'),
    { method: 'GET', headers: { authorization: 'key' } },
    { hosts: ['a.example'], standIn: `http://${standIn}` },
    {},
  )
  expect(keys).toEqual(['key', undefined])
})

test('a stand-in answers for every outside site, and for all pictures of the page', async () => {
  const standIn = await startSite(({ url, headers }, response) => {
    response.writeHead(200, { 'Content-Type': 'image/png' })
    response.end(`${headers['x-outside-host']} ${url}`)
  })
  const appFolder = mkdtempSync(join(tmpdir(), 'nomra-app-'))
  onTestFinished(() => rmSync(appFolder, { recursive: true }))
  writeFileSync(join(appFolder, 'index.html'), '<html><head></head></html>')
  const { address, enter } = await startTestServer({
    relayHosts: ['books.example'],
    standIn: `http://${standIn}`,
    builds: [appFolder],
  })
  const { access_token } = await enter('lin@example.com')
  const ask = (url: string) =>
    fetch(`${address}/relay`, { headers: { Authorization: access_token, 'X-Relay-Url': url } })
  const answer = await ask('https://books.example/find?q=a%20b')
  expect(await answer.text()).toBe('books.example /find?q=a%20b')
  expect((await ask('https://other.test/')).status).toBe(403)

  const Cookie = answer.headers.get('set-cookie')?.split(';')[0] ?? ''
  const picture = `${address}/relay/image?url=${encodeURIComponent('https://other.test/a.png')}`
  expect(await (await fetch(picture, { headers: { Cookie } })).text()).toBe('other.test /a.png')
  expect(await (await fetch(address)).text()).toContain('<meta name="nomra-pictures"')
})
