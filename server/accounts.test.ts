import { createHmac } from 'node:crypto'
import { expect, test } from 'vitest'
import { Accounts } from './accounts.js'
import { build, Database } from './database.js'
import { testFolder } from './test-devices.js'
import { digest, startTestServer } from './test-server.js'
import { Tokens } from './tokens.js'

const MINUTE = 60_000
const PHONE = '13800000001'

test('a phone number becomes an account, once, and only with its code', async () => {
  const { call, codeFor } = await startTestServer()
  const register = async (nickname: string, code?: string) => {
    const bizId = (await call(`user/verifycode?phone=${PHONE}`)).body.data
    const body = { nickname, phone: PHONE, password: digest('secret'), bizId }
    return (await call('user/register', '', { ...body, code: code ?? (await codeFor(PHONE)) })).body
  }

  expect((await register('林', 'wrong')).code).toBe(201)
  expect((await register('林')).code).toBe(200)
  expect((await register('林')).code).toBe(204)

  const grant = (username: string, password: string) =>
    call('token', '', { grantType: 'password', username, password: digest(password) })
  expect((await grant(PHONE, 'Secret')).status).toBe(401)
  const { status, body } = await grant(PHONE, 'secret')
  expect(status).toBe(200)
  expect(body.properties).toMatchObject({ nickname: '林', phone: PHONE, email: '' })
  expect((await grant(body.properties.username, 'secret')).status).toBe(200)
})

test('whoever registers under a nickname signs in with it, namesakes too', async () => {
  const { call, codeFor } = await startTestServer()
  const register = async (phone: string, password: string, nickname = 'Anna') => {
    const bizId = (await call(`user/verifycode?phone=${phone}`)).body.data
    const proof = { phone, bizId, code: await codeFor(phone) }
    await call('user/register', '', { nickname, password: digest(password), ...proof })
  }
  const enter = async (username: string, password: string) => {
    const body = { grantType: 'password', username, password: digest(password) }
    return (await call('token', '', body)).body
  }
  await register('13800000001', 'first')
  await register('13800000002', 'second')
  await register('13800000003', 'third', '13800000009')

  const { access_token, properties } = await enter(' anna', 'first')
  expect(properties).toMatchObject({ phone: '13800000001', nickname: 'Anna' })
  const second = (await enter('Anna', 'second')).properties
  expect(second.phone).toBe('13800000002')
  expect((await enter(second.nickname, 'second')).properties.phone).toBe('13800000002')
  expect((await enter('Anna', 'third')).code).toBe(401)
  // A nickname must not pass for somebody's number.
  expect((await enter('13800000009', 'third')).code).toBe(401)

  const passwords = { password: digest('first'), resetPassword: digest('second') }
  await call('user/reset-password', access_token, passwords)
  expect((await enter('Anna', 'second')).code).toBe(401)
  expect((await enter('13800000001', 'second')).properties.phone).toBe('13800000001')
})

test('a code is good for its own address, once, for ten minutes and five tries', async () => {
  const { call, clock, codeFor } = await startTestServer()
  const email = 'lin@example.com'
  const ask = async () => {
    const { token } = (await call('email/code', '', { email })).body
    return { email, token, code: await codeFor(email) }
  }
  const status = async (body: object) => (await call('email/token', '', body)).status

  const first = await ask()
  expect(await status({ ...first, email: 'other@example.com' })).toBe(400)
  expect(await status(first)).toBe(200)
  expect(await status(first)).toBe(400)

  const guessed = await ask()
  for (let guess = 0; guess < 5; guess++) await status({ ...guessed, code: 'x' })
  expect(await status(guessed)).toBe(400)

  const late = await ask()
  clock.now += 10 * MINUTE
  expect(await status(late)).toBe(400)
})

test('a lost answer to a renewal signs nobody out, and a used refresh token ends', async () => {
  const { call, clock, enter } = await startTestServer({ tokenMinutes: 5 })
  const first = await enter('lin@example.com')
  const renew = (refresh_token: string) =>
    call('token', '', { grantType: 'refresh_token', refresh_token })
  const count = async (token: string) => (await call('message/get_count', token)).status

  clock.now += 5 * MINUTE
  expect(await count(first.access_token)).toBe(401)
  await renew(first.refresh_token)
  clock.now += 60 * MINUTE
  const { body: second } = await renew(first.refresh_token)
  expect(await count(second.access_token)).toBe(200)
  // A device that could not keep the second one has only the first.
  clock.now += 60 * MINUTE
  expect((await renew(first.refresh_token)).status).toBe(200)
  expect((await renew(second.refresh_token)).status).toBe(200)
  expect((await renew(first.refresh_token)).status).toBe(200)
  clock.now += MINUTE
  expect((await renew(first.refresh_token)).status).toBe(401)
})

test('a device without room for new tokens goes on with its own, and those it leaves have an end', () => {
  const db = new Database(testFolder())
  const { id } = new Accounts(db, Date.now).create({})
  const tokens = new Tokens(db, Date.now, 120)
  const { grant, holder } = tokens.signIn(id)
  for (let i = 0; i < 250; i++) {
    expect(tokens.refresh(grant.refresh_token)).toBeDefined()
    tokens.issue('storage', holder, 60_000)
  }
  const latest = tokens.refresh(grant.refresh_token)
  expect(tokens.holder('access', latest?.access_token)).toBeDefined()
  expect(tokens.refresh(latest?.refresh_token ?? '')).toBeDefined()
  expect(db.all(build.selectFrom('tokens').select('id')).length).toBeLessThan(310)
  db.close()
})

test('a new password ends every other sign-in', async () => {
  const { call, codeFor, enter } = await startTestServer()
  const email = 'lin@example.com'
  const [here, there] = [await enter(email), await enter(email)]
  const change = (from: string, to: string) =>
    call('user/reset-password', here.access_token, {
      password: digest(from),
      resetPassword: digest(to),
    })
  const works = async (token: string) => (await call('message/get_count', token)).status === 200

  // Nobody signs in with the empty password of an account that has none.
  const empty = { grantType: 'password', username: email, password: digest('') }
  expect((await call('token', '', empty)).status).toBe(401)
  expect((await change('guess', 'one')).body.code).toBe(201)
  const twice = await Promise.all([change('', 'one'), change('', 'one')])
  expect(twice.map(({ body }) => body.code).sort()).toEqual([200, 409])
  // The answer may have been lost.
  expect((await change('', 'one')).body.code).toBe(200)
  expect((await change('', 'two')).body.code).toBe(201)
  expect([await works(here.access_token), await works(there.access_token)]).toEqual([true, false])

  const { token } = (await call('email/code', '', { email })).body
  const reset = { email, token, code: await codeFor(email), new_password: digest('two') }
  expect((await call('email/reset-password', '', reset)).status).toBe(200)
  expect(await works(here.access_token)).toBe(false)
  expect((await call('token', '', { ...empty, password: digest('two') })).status).toBe(200)
})

test('an address, a number and a nickname belong to one account', async () => {
  const { call, codeFor, enter } = await startTestServer()
  const lin = await enter('lin@example.com')
  const mo = await enter('mo@example.com')
  const bindEmail = async (email: string) => {
    const { token } = (await call('email/code', '', { email })).body
    return call('email/bind', mo.access_token, { email, token, code: await codeFor(email) })
  }
  const bindPhone = async (token: string, code?: string) => {
    const bizId = (await call(`user/verifycode?phone=${PHONE}`)).body.data
    const query = `phone=${PHONE}&bizId=${bizId}&code=${code ?? (await codeFor(PHONE))}`
    return (await call(`user/bind_phone?${query}`, token)).body
  }
  const rename = async (token: string, nickname = 'Lin 100%') =>
    (await call('user/nickname', token, { nickname })).body.code

  expect(await bindEmail('Lin@example.com')).toMatchObject({
    status: 409,
    body: { error: 'email already bound to another account' },
  })
  expect((await bindEmail('new@example.com')).status).toBe(200)
  expect((await bindPhone(lin.access_token, '')).code).toBe(201)
  expect((await bindPhone(lin.access_token)).data).toBeTruthy()
  expect((await bindPhone(mo.access_token)).code).toBe(409)
  expect([await rename(lin.access_token), await rename(mo.access_token)]).toEqual([200, 201])
  expect(await rename(lin.access_token)).toBe(200)
  expect(await rename(mo.access_token, 'Lin\u00ad 1\u2800\u200d00%')).toBe(200)
  expect(await rename(mo.access_token, 'lin\u00ad\u200d\u2800100%\u3164')).toBe(201)
  expect(await rename(mo.access_token, '\u3164')).toBe(400)
  expect(await rename(mo.access_token, 'Mo')).toBe(200)

  const search = async (key: string) => {
    const path = `user/search?key=${encodeURIComponent(key)}&page=1&size=15`
    return (await call(path, mo.access_token)).body.data.map(
      (user: { nickname: string }) => user.nickname,
    )
  }
  expect([await search('lin'), await search('0%'), await search('_')]).toEqual([
    ['Lin 100%'],
    ['Lin 100%'],
    [],
  ])
})

test('a closed account is gone, and its address is free', async () => {
  const { call, enter } = await startTestServer()
  const lin = await enter('lin@example.com')
  const mo = await enter('mo@example.com')
  const path = `users/${lin.properties.id}`

  expect((await call(path, mo.access_token)).body.data.nickname).toBe(lin.properties.nickname)
  expect((await call('deactivate', lin.access_token)).body.code).toBe(200)
  expect((await call(path, mo.access_token)).status).toBe(404)
  expect((await call('message/get_count', lin.access_token)).status).toBe(401)
  expect((await enter('lin@example.com')).properties.id).not.toBe(lin.properties.id)
})

test('a sign-in of another company counts only with a proof', async () => {
  const proof = (text: string) => createHmac('sha256', 'key').update(text).digest('hex')
  const apple = { appleId: 'a1', email: '', nickname: 'Lin', identityToken: proof('apple:a1') }
  const strict = await startTestServer()
  expect((await strict.call('apple/token', '', apple)).status).toBe(403)

  const { call } = await startTestServer({ identitySecret: 'key' })
  expect((await call('apple/token', '', { ...apple, appleId: 'a2' })).status).toBe(403)
  const first = await call('apple/token', '', apple)
  const again = await call('apple/token', '', apple)
  expect(again.body.properties).toEqual(first.body.properties)

  const { data } = (await call(`wx/auth?code=o1:${proof('wechat:o1')}`)).body
  const { access_token, openid } = JSON.parse(data)
  const wxInfo = { openId: openid, nickname: 'Lin', headimgurl: 'https://example.com/a.png' }
  const { body } = await call('wx/token', '', {
    username: 'o1',
    nickname: 'Lin',
    access_token,
    wxInfo,
  })
  expect(JSON.parse(body.properties.wxInfo)).toMatchObject(wxInfo)
  expect(body.properties.avatar).toBe(wxInfo.headimgurl)
})
