import { once } from 'node:events'
import { readdirSync, readFileSync, renameSync } from 'node:fs'
import { request } from 'node:http'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import type { ServerOptions } from './server.js'
import { digest, startTestServer } from './test-server.js'

async function startStorage(options: Partial<ServerOptions> = {}) {
  const server = await startTestServer(options)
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
  const told = await fetch(`${address}/storage/${key}`, { method: 'HEAD' })
  expect(told.headers.get('content-length')).toBe('3')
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

test('of the avatars only the present one stays', async () => {
  const { address, call, clock, lin, mo } = await startStorage()
  const choose = (avatar: string) => call('user/avatar', lin.token, { avatar })
  const put = async (name: string) => {
    await lin.put(`avatar/${name}`, name)
    return `${address}/storage/avatar/${name}`
  }
  await mo.put('avatar/mo.png', 'mo')
  const first = await put('1.png')
  await choose(first)
  await put('given-up.png')
  clock.now += 10 * 60_000
  // Two devices can be at it at once.
  const [second, third] = [await put('2.png'), await put('3.png')]
  await choose(second)
  const shown = async () => {
    const keys = ['1', 'given-up', '2', '3', 'mo'].map(
      (name) => `${address}/storage/avatar/${name}.png`,
    )
    const statuses = await Promise.all(keys.map(async (url) => (await fetch(url)).status))
    return statuses.map((status) => status === 200)
  }
  expect(await shown()).toEqual([false, false, true, true, true])
  await choose(third)
  await choose('#DD3B44')
  expect(await shown()).toEqual([false, false, false, false, true])
})

test('an account has a limited space for files and record together', async () => {
  const { call, folder, lin, mo } = await startStorage({ accountSpace: 14_000 / 2 ** 30 })
  const text = 'x'.repeat(4000)
  let since = 0
  const push = async (id: string, changes: object) => {
    const all = { owner: lin.uid, id, since, created: {}, updated: {}, deleted: {}, ...changes }
    const { status, body } = await call('push', lin.token, all)
    since = body.data?.time ?? since
    return status
  }
  const note = (id: string, content = text) => ({ feeds: [{ id, content }] })

  expect(await lin.put('feed/a.png', text)).toBe(200)
  expect(await push('1', { created: note('a') })).toBe(200)
  expect(await lin.put('feed/b.png', text)).toBe(413)
  expect(await push('2', { created: note('b') })).toBe(413)
  expect(readdirSync(join(folder, 'storage'))).toHaveLength(1)
  expect(await mo.put('feed/b.png', text)).toBe(200)
  // What is there can be replaced, and makes room when it goes.
  expect(await lin.put('feed/a.png', text)).toBe(200)
  expect(await push('3', { updated: note('a', text.toUpperCase()) })).toBe(200)
  expect(await push('4', { deleted: { feeds: ['a'] } })).toBe(200)
  expect(await push('5', { created: note('b') })).toBe(200)
})

test('neither uploads without an end nor a crowd of tiny files get past the limit', async () => {
  const { call, folder, lin } = await startStorage({ accountSpace: 25_000 / 2 ** 30 })
  const { endpoint, securityToken } = (await call('oss/sts', lin.token)).body.data
  const stored = () => readdirSync(join(folder, 'storage'))
  const begin = (key: string) => {
    const headers = {
      Authorization: securityToken,
      'Content-Type': 'image/png',
      'Content-Length': 12_000,
    }
    const upload = request(`${endpoint}/${key}`, { method: 'PUT', headers })
    upload.on('error', () => {}).write('x'.repeat(11_000))
    return upload
  }
  const first = begin('feed/0.png')
  await vi.waitFor(() => expect(stored()).toHaveLength(1))
  const [answer] = await once(begin('feed/1.png'), 'response')
  expect(answer.resume().statusCode).toBe(413)
  first.destroy()
  await vi.waitFor(() => expect(stored()).toHaveLength(0))
  // What broke off can be sent again.
  expect(await lin.put('feed/0.png', 'x'.repeat(12_000))).toBe(200)

  const statuses: number[] = []
  for (let file = 1; file < 5; file++) statuses.push(await lin.put(`feed/${file}.png`, 'x'))
  expect(statuses).toEqual([200, 200, 413, 413])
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

test('pictures outlive the loss of their database', async () => {
  const { folder, lin, stop } = await startStorage()
  expect(await lin.put('feed/a.png', 'picture')).toBe(200)
  await stop()
  const database = join(folder, 'nomra.db')
  renameSync(database, `${database}.damaged`)
  const told = vi.spyOn(console, 'warn').mockReturnValue()
  const { stop: stopAgain } = await startTestServer({ folder })
  await stopAgain()
  const [, aside = ''] = /now in (.*)/.exec(String(told.mock.lastCall)) ?? []
  const [file = ''] = readdirSync(aside)
  expect(readFileSync(join(aside, file), 'utf8')).toBe('picture')
})
