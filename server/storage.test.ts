import { once } from 'node:events'
import { readdirSync } from 'node:fs'
import { request } from 'node:http'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { digest, startTestServer } from './test-server.js'

async function startStorage() {
  const server = await startTestServer()
  const visit = async (email: string) => {
    const grant = await server.enter(email)
    const { data } = (await server.call('oss/sts', grant.access_token)).body
    const send = (method: string, key: string, type: string, body?: BodyInit) =>
      fetch(`${data.endpoint}${key}`, {
        method,
        body,
        headers: { Authorization: data.securityToken, 'Content-Type': type },
      })
    return {
      uid: grant.properties.id,
      token: grant.access_token,
      put: async (key: string, body: BodyInit, type = 'image/png') =>
        (await send('PUT', `/${key}`, type, body)).status,
      get: (path: string) => send('GET', path, 'text/plain'),
    }
  }
  return { ...server, lin: await visit('lin@example.com'), mo: await visit('mo@example.com') }
}

test('a picture is for everyone to see and for its owner to replace', async () => {
  const { address, folder, lin, mo } = await startStorage()
  const key = 'cover/封面 1_ab12c.png'
  expect(await lin.put(key, 'old')).toBe(200)
  expect(await mo.put(key, 'foreign')).toBe(403)
  expect(await lin.put(key, 'new')).toBe(200)

  const seen = await fetch(`${address}/storage/${key}?x-oss-process=style/item_thumb_wp`)
  expect(await seen.text()).toBe('new')
  expect(Object.fromEntries(seen.headers)).toMatchObject({
    'content-type': 'image/png',
    'x-content-type-options': 'nosniff',
    'content-security-policy': expect.stringContaining('sandbox'),
  })
  expect(readdirSync(join(folder, 'storage'))).toHaveLength(1)
})

test('a backup opens to its owner alone', async () => {
  const { address, call, clock, lin, mo } = await startStorage()
  const key = `backup/${lin.uid}.zip`
  const copy = async () => (await call('backup/download-url', lin.token)).body
  expect((await copy()).code).toBe(404)
  expect(await lin.put(key, 'zip')).toBe(200)
  expect(await mo.put(key, 'zip')).toBe(403)

  expect((await mo.get(`/${key}`)).status).toBe(403)
  expect((await fetch(`${address}/storage/${key}`)).status).toBe(401)
  expect(await (await lin.get(`?prefix=${key}`)).json()).toEqual({
    objects: [{ name: key, size: 3, lastModified: new Date(clock.now).toISOString() }],
  })
  expect(await (await mo.get(`?prefix=${key}`)).json()).toEqual({ objects: [] })

  const { url } = (await copy()).data
  expect(await (await fetch(url)).text()).toBe('zip')
  expect((await fetch(url.replace(lin.uid, mo.uid))).status).toBe(403)
  clock.now += 10 * 60_000
  expect((await fetch(url)).status).toBe(401)
})

test('nothing else gets in, and no part of it stays', async () => {
  const { folder, lin } = await startStorage()
  const large = new Uint8Array(13 * 2 ** 20)
  expect(await lin.put('feed/page.html', '<script>', 'text/html')).toBe(400)
  expect(await lin.put('feed/drawing.svg', '<svg>', 'image/svg+xml')).toBe(400)
  expect(await lin.put('feed/..%2f..%2fnomra.db', 'x')).toBe(404)
  expect(await lin.put('other/a.png', 'x')).toBe(404)
  expect(await lin.put('feed/empty.png', '')).toBe(400)
  expect(await lin.put('feed/large.png', large)).toBe(400)
  expect((await lin.get('/..%2fnomra.db')).status).toBe(404)
  expect(readdirSync(join(folder, 'storage'))).toEqual([])
})

test('an upload does not outlive the account', async () => {
  const { call, folder, lin } = await startStorage()
  const stored = () => readdirSync(join(folder, 'storage'))
  const { endpoint, securityToken } = (await call('oss/sts', lin.token)).body.data
  const headers = { Authorization: securityToken, 'Content-Type': 'image/png' }
  const upload = request(`${endpoint}/feed/late.png`, { method: 'PUT', headers })
  upload.write('begun')
  await vi.waitFor(() => expect(stored()).toHaveLength(1))
  await call('deactivate', lin.token)
  upload.end('ended')
  const [answer] = await once(upload, 'response')
  expect(answer.resume().statusCode).toBe(401)
  expect(stored()).toEqual([])
})

test('many guesses at passwords do not hold up a picture', async () => {
  const { address, call, lin } = await startStorage()
  await lin.put('feed/a.png', 'picture')
  let answered = 0
  const guesses = Array.from({ length: 20 }, async (_, number) => {
    const guess = { grantType: 'password', username: `user ${number}`, password: digest('guess') }
    await call('token', '', guess)
    answered++
  })
  await Promise.race(guesses)
  expect(await (await fetch(`${address}/storage/feed/a.png`)).text()).toBe('picture')
  expect(answered).toBeLessThan(10)
  await Promise.all(guesses)
})

test('behind a proxy that speaks https, pictures go there over https', async () => {
  const { address, lin } = await startStorage()
  const headers = { Authorization: lin.token, 'X-Forwarded-Proto': 'https' }
  const { data } = await (await fetch(`${address}/api/oss/sts`, { headers })).json()
  expect(data.endpoint).toBe(`${address.replace('http:', 'https:')}/storage`)
})
