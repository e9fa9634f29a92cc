import { once } from 'node:events'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { setTimeout as wait } from 'node:timers/promises'
import { expect, onTestFinished, test, vi } from 'vitest'
import { startTestServer } from './test-server.js'

vi.mock('node:os', async (original) => ({
  ...(await original<typeof import('node:os')>()),
  networkInterfaces: () => ({ eth0: [{ cidr: '2a00:1:2:3::5/64' }, { cidr: '203.0.113.5/24' }] }),
}))

const names = vi.hoisted(() => ({
  addresses: ['198.51.100.1', '127.0.0.1'],
  /** It would have everybody wait for a silent name server. */
  askSystem: vi.fn(),
}))
vi.mock('node:dns/promises', () => ({
  lookup: names.askSystem,
  Resolver: class {
    async resolve4(name: string) {
      return [name === 'turns.test' ? names.addresses.shift() : '127.0.0.1']
    }
    async resolve6() {
      throw new Error('there is none')
    }
  },
}))

const PIECE = Buffer.alloc(1024 * 1024, 'a')
const PNG = Buffer.from('\x89PNG\r\n\x1a\n and more', 'latin1')

type Answer = (request: IncomingMessage, response: ServerResponse) => void

/** A service on this machine, named to the server with its port. */
async function start(answer: Answer) {
  const asked: IncomingMessage[] = []
  const service = createServer((request, response) => {
    asked.push(request)
    answer(request, response)
  }).listen(0)
  await once(service, 'listening')
  onTestFinished(() => {
    service.closeAllConnections()
    service.close()
  })
  const { port } = service.address() as AddressInfo
  const { address, enter } = await startTestServer({
    relayHosts: [`127.0.0.1:${port}`, `localhost:${port}`],
  })
  const { access_token } = await enter('lin@example.com')
  const ask = (url: string, init: RequestInit = {}) =>
    fetch(`${address}/relay/drawing`, {
      method: 'POST',
      ...init,
      headers: {
        Authorization: access_token,
        'X-Relay-Url': url,
        'X-Relay-Headers': JSON.stringify({ Authorization: 'Bearer sk-secret' }),
        ...init.headers,
      },
    })
  return { base: `http://127.0.0.1:${port}`, port, asked, ask }
}

test('nothing inside is asked, however it is written, and nothing but pictures', async () => {
  const { base, port, asked, ask } = await start((_request, response) => response.end('inside'))
  const log = vi.spyOn(console, 'error')
  for (const host of [
    `0.0.0.0:${port}`,
    `2130706433:${port + 1}`,
    '127.1',
    '0x7f.1',
    '0177.0.0.1',
    '127.0.0.1.',
    'localhost',
    '169.254.169.254',
    '100.100.100.200',
    '[::]',
    '[::1]',
    '[::ffff:127.0.0.1]',
    '[::ffff:0:127.0.0.1]',
    '[64:ff9b::127.0.0.1]',
    '[2002:7f00:1::]',
    '[fec0::1]',
    '[2a00:1:2:3::9]',
    '203.0.113.9',
    'user:pass@a.test',
    'a.test:25',
  ]) {
    const answer = await ask(`http://${host}/v1/images/edits`)
    expect([host, (await answer.text()).trim()]).toEqual([
      host,
      expect.stringMatching(/^0\nthe relay (does not serve this|asks no private) address$/),
    ])
  }
  for (const url of [`${base}/admin`, `${base}/admin?/images/edits`, `${base}/images/edits/x`]) {
    expect(await (await ask(url)).text(), url).toMatch(/0\nonly pictures/)
  }
  expect(await (await ask(`${base}/a.png`, { method: 'GET' })).text()).toBe(' 200\n')
  expect((await ask(base, { headers: { Authorization: 'x' } })).status).toBe(401)
  expect(asked.map(({ url }) => url)).toEqual(['/a.png'])
  expect(log).not.toHaveBeenCalled()
})

test('a name is looked up once, so that no second answer leads inside', async () => {
  const { port, asked, ask } = await start((_request, response) => response.end('inside'))
  const caller = new AbortController()
  const url = `http://turns.test:${port}/images/edits`
  const answer = await ask(url, { signal: caller.signal })
  await Promise.race([answer.text(), wait(500)])
  caller.abort()
  expect([names.addresses, asked]).toEqual([['127.0.0.1'], []])
  expect(names.askSystem).not.toHaveBeenCalled()
})

test('a paid request goes to one place, once; a picture is fetched from wherever it lies', async () => {
  const { base, port, asked, ask } = await start(({ url }, response) => {
    const away = { Location: `http://localhost:${port}/b/images/edits` }
    if (url?.startsWith('/b/')) response.end(PNG)
    else response.writeHead(307, away).end('moved')
  })
  const paid = await ask(`${base}/images/edits`, { body: 'board' })
  expect((await paid.text()).trim()).toBe('307\nmoved')
  expect(asked).toHaveLength(1)

  const picture = Buffer.from(await (await ask(`${base}/1.png`, { method: 'GET' })).arrayBuffer())
  expect(picture.subarray(picture.indexOf('\n') + 1)).toEqual(PNG)
  expect(asked.map(({ headers }) => headers.authorization)).toEqual([
    'Bearer sk-secret',
    'Bearer sk-secret',
    undefined,
  ])
})

test('the answer begins at once, shows that it lives, and ends the work when nobody waits', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  onTestFinished(() => void vi.useRealTimers())
  const { base, asked, ask } = await start(() => {})
  const callers = [new AbortController(), new AbortController()]
  const answers = await Promise.all(
    callers.map(({ signal }) => ask(`${base}/images/edits`, { signal })),
  )
  expect(answers[0].headers.get('x-accel-buffering')).toBe('no')
  expect((await ask(`${base}/images/edits`)).status).toBe(429)

  const reader = answers[0].body?.getReader()
  const next = async () => new TextDecoder().decode((await reader?.read())?.value)
  expect(await next()).toBe(' ')
  vi.advanceTimersByTime(15_000)
  expect(await next()).toBe(' ')

  await vi.waitFor(() => expect(asked).toHaveLength(2))
  const ends = Promise.all(asked.map(({ socket }) => once(socket, 'close')))
  for (const caller of callers) caller.abort()
  await ends
  expect((await ask(`${base}/images/edits`)).status).toBe(200)
})

test('an answer that breaks off or floods is none', async () => {
  const { base, ask } = await start(({ url }, response) => {
    if (url?.startsWith('/half')) {
      response.writeHead(200, { 'Content-Length': 9 }).write('half', () => response.destroy())
      return
    }
    const flood = () => {
      while (!response.destroyed && response.write(PIECE));
    }
    response.on('drain', flood)
    flood()
  })
  for (const path of ['/half', '']) {
    await expect((await ask(`${base}${path}/images/edits`)).text()).rejects.toThrow()
  }
})
