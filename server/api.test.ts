import { once } from 'node:events'
import { connect } from 'node:net'
import { expect, test } from 'vitest'
import { OUTBOX, startTestServer } from './test-server.js'

test('bad input is refused in the envelope, and the server goes on', async () => {
  const { address, call, enter } = await startTestServer()
  const { access_token } = await enter('lin@example.com')
  const json = { Authorization: access_token, 'Content-Type': 'application/json' }
  const cases: [status: number, path: string, body?: string, headers?: Record<string, string>][] = [
    [400, 'user/nickname', '{"nickname":'],
    [400, 'user/nickname', '[]'],
    [400, 'user/nickname', 'null'],
    [400, 'user/nickname', '{"nickname":{"a":1}}'],
    [400, 'user/nickname', '{"nickname":"a\\u0000b"}'],
    [400, 'user/nickname', '{"__proto__":{"nickname":"a"}}'],
    [400, 'user/nickname', `{"nickname":"${'a'.repeat(2 ** 20)}"}`],
    [400, 'user/nickname', 'nickname=a', { ...json, 'Content-Type': 'text/css' }],
    [400, 'user/avatar', '{"avatar":"javascript:alert(1)"}'],
    [400, 'user/address', '{"name":"","phone":"","address":"","location":[1]}'],
    [400, 'email/code', '{"email":"\\u001b[2J@example.com"}'],
    [400, 'user/search?key=a&key=b'],
    [400, 'user/search?key=a&page=-1'],
    [400, 'user/verifycode?phone=110'],
    [400, '%ff'],
    [401, 'message/get_count', undefined, {}],
    [401, 'message/get_count', undefined, { Authorization: `${access_token}x` }],
    [404, 'users/..%2f..%2fetc%2fpasswd'],
    [404, 'nothing'],
    [404, 'user/nickname'],
  ]
  for (const [status, path, body, headers = json] of cases) {
    const method = body === undefined ? 'GET' : 'POST'
    const response = await fetch(`${address}/api/${path}`, { method, body, headers })
    const answer = await response.json()
    expect([response.status, answer.code], `${path} ${body?.slice(0, 50)}`).toEqual([
      status,
      status,
    ])
    expect(answer.msg).not.toMatch(/node_modules|\.ts|SQL/)
  }
  expect((await call('message/get_count', access_token)).body.data).toEqual({ total: 0 })
})

test('of strangers only short bodies are read', async () => {
  const { address, enter } = await startTestServer()
  const { access_token } = await enter('lin@example.com')
  const body = JSON.stringify({
    email: 'mo@example.com',
    title: '活着',
    type: 1,
    more: '['.repeat(50_000),
  })
  const send = async (path: string, Authorization = '') => {
    const headers = { 'Content-Type': 'application/json', Authorization }
    return (await fetch(`${address}/${path}`, { method: 'POST', headers, body })).status
  }
  expect(await send('api/email/code')).toBe(400)
  expect(await send('api/nothing')).toBe(400)
  expect(await send('nothing')).toBe(400)
  expect(await send('api/search', access_token)).toBe(200)
})

test('a request that breaks off disturbs no one', async () => {
  const { address, call } = await startTestServer()
  for (const start of [
    'POST /api/token HTTP/1.1\r\nContent-Length: 99\r\n\r\n{',
    'nonsense\r\n\r\n',
  ]) {
    const socket = connect(Number(new URL(address).port), '127.0.0.1')
    await new Promise((resolve) => socket.write(start, resolve))
    socket.destroy()
  }
  expect((await call('message/get_count')).status).toBe(401)
})

test('what is still on its way when its sign-in ends comes too late', async () => {
  const { address, call, enter } = await startTestServer()
  const { access_token: token } = await enter('lin@example.com')
  const body = '{"nickname":"Lin"}'
  const { hostname, port } = new URL(address)
  const socket = connect(Number(port), hostname)
  socket.write(
    `POST /api/user/nickname HTTP/1.1\r\nHost: ${hostname}\r\nAuthorization: ${token}\r\n` +
      `Content-Type: application/json\r\nContent-Length: ${body.length}\r\n\r\n{`,
  )
  expect((await call('message/get_count', token)).status).toBe(200)
  await call('logout', token)
  socket.write(body.slice(1))
  expect(String(await once(socket, 'data'))).toMatch(/^HTTP\S+ 401/)
})

test('codes are shown on the same machine, at the address that the console tells', async () => {
  const { address } = await startTestServer()
  const status = async (headers = {}, path = OUTBOX) =>
    (await fetch(address + path, { headers })).status
  expect(await status()).toBe(200)
  // What only passes bytes on looks like this machine.
  for (const guess of ['', '?key=', '?key=kex', '?key=key&key=key']) {
    expect(await status({}, `/dev/outbox${guess}`)).toBe(403)
  }
  expect(await status({ 'X-Forwarded-For': '127.0.0.1' })).toBe(403)

  const { host, hostname, port } = new URL(address)
  const proxy = connect(Number(port), hostname)
  proxy.write(`GET ${OUTBOX} HTTP/1.0\r\nHost: ${host}\r\n\r\n`)
  expect(String(await once(proxy, 'data'))).toMatch(/^HTTP\S+ 403/)
})
