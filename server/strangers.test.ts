import { expect, test } from 'vitest'
import { callerOf } from './caller.js'
import { digest, startTestServer } from './test-server.js'

const HOUR = 60 * 60_000
const EMAIL = 'lin@example.com'
const HOME = '203.0.113.7'

/** A server behind a proxy, and an account with a password that is signed in at home. */
async function startKnown() {
  const server = await startTestServer({ trustProxy: ['127.0.0.1'] })
  const { access_token } = await server.enter(EMAIL, HOME)
  const passwords = { password: digest(''), resetPassword: digest('secret') }
  await server.call('user/reset-password', access_token, passwords, HOME)
  const askCode = (caller: string, email = EMAIL) =>
    server.call('email/code', '', { email }, caller)
  const signIn = (password: string, caller: string, username = EMAIL) =>
    server.call(
      'token',
      '',
      { grantType: 'password', username, password: digest(password) },
      caller,
    )
  return { ...server, askCode, signIn }
}

/** One address for each number. */
const stranger = (number: number): string => `198.51.${number >> 8}.${number & 255}`

test.each([
  ['203.0.113.7', '203.0.113.7'],
  ['::ffff:203.0.113.7', '203.0.113.7'],
  ['2001:db8::5', '2001:db8:0:0::/64'],
  ['2001:db8:0:0:1:2:3:4', '2001:db8:0:0::/64'],
  ['2001:db8:0:1::5', '2001:db8:0:1::/64'],
])('%s counts as %s', (ip, caller) => {
  expect(callerOf({ ip })).toBe(caller)
})

test('strangers who guess at codes get few tries, and the owner always one', async () => {
  const { askCode, call, codeFor, enter } = await startKnown()
  let sent = 0
  let last = ''
  for (let caller = 0; caller < 25; caller++) {
    for (let answer = await askCode(stranger(caller)); answer.status === 200; ) {
      sent++
      last = answer.body.token
      await call('email/token', '', { email: EMAIL, token: last, code: 'x' }, stranger(caller))
      answer = await askCode(stranger(caller))
    }
  }
  expect(sent).toBe(199)
  // A single wrong one has spent it.
  const late = { email: EMAIL, token: last, code: await codeFor(EMAIL) }
  expect((await call('email/token', '', late)).status).toBe(400)
  expect((await askCode('192.0.2.1')).status).toBe(429)
  expect((await enter(EMAIL, HOME)).access_token).toBeTruthy()
  expect((await enter('mo@example.com', '192.0.2.1')).access_token).toBeTruthy()
}, 60_000)

test('one caller can send few codes to people who do not answer', async () => {
  const { askCode, clock, enter } = await startKnown()
  const ask = async (number: number) => (await askCode(stranger(1), `${number}@example.com`)).status
  for (let number = 0; number < 30; number++) await enter(`own${number}@example.com`, stranger(1))
  const answers: number[] = []
  for (let number = 0; number < 30; number++) answers.push(await ask(number))
  expect(answers.filter((status) => status === 200)).toHaveLength(20)
  expect((await askCode(stranger(2), '1@example.com')).status).toBe(200)
  clock.now += HOUR
  expect(await ask(1)).toBe(200)
})

test('wrong passwords keep out their caller, whatever names it tries, and nobody else', async () => {
  const { signIn } = await startKnown()
  const statuses = async (guesses: Promise<{ status: number }>[]) =>
    (await Promise.all(guesses)).map(({ status }) => status)
  const atOne = Array.from({ length: 25 }, () => signIn('guess', stranger(1)))
  expect((await statuses(atOne)).filter((status) => status === 401)).toHaveLength(20)
  expect((await signIn('secret', stranger(1))).status).toBe(429)
  expect((await signIn('secret', stranger(2))).status).toBe(200)

  const atMany = Array.from({ length: 60 }, (_, name) => signIn('123456', stranger(3), `u${name}`))
  // Whoever comes after them does not wait for them.
  let guessed = 0
  for (const guess of atMany) void guess.then(({ status }) => (guessed += status === 401 ? 1 : 0))
  expect((await signIn('secret', stranger(4))).status).toBe(200)
  expect(guessed).toBeLessThan(10)
  expect((await statuses(atMany)).filter((status) => status === 401)).toHaveLength(50)
}, 60_000)

test('without a trusted proxy nobody chooses the address that counts', async () => {
  const { call } = await startTestServer()
  const guess = { grantType: 'password', username: EMAIL, password: digest('guess') }
  const answers: number[] = []
  for (let number = 0; number < 21; number++) {
    answers.push((await call('token', '', guess, stranger(number))).status)
  }
  expect(answers.at(-1)).toBe(429)
})

test('a namesake gets no more guesses at a password than others, however the name is typed', async () => {
  const { call, codeFor, enter, signIn } = await startKnown()
  const { access_token } = await enter(EMAIL, HOME)
  await call('user/nickname', access_token, { nickname: 'Anna' }, HOME)
  const phone = '13800000002'
  const bizId = (await call(`user/verifycode?phone=${phone}`, '', undefined, stranger(1))).body.data
  const proof = { phone, bizId, code: await codeFor(phone) }
  const body = { nickname: 'Anna', password: digest('own'), ...proof }
  expect((await call('user/register', '', body, stranger(1))).body.code).toBe(200)
  const own = (await signIn('own', stranger(1), 'Anna')).body
  expect(own.properties.phone).toBe(phone)
  await call('message/get_count', own.access_token, undefined, stranger(1))

  let guessed = 0
  for (let guess = 0; guess < 22; guess++) {
    const name = `${guess % 2 ? 'anna' : 'Anna'}${'\u200b'.repeat(guess)}`
    guessed += (await signIn('guess', stranger(1), name)).status === 401 ? 1 : 0
    await signIn('own', stranger(1), name)
  }
  expect(guessed).toBeLessThan(20)
  expect((await signIn('secret', HOME, 'Anna')).body.properties.email).toBe(EMAIL)
  expect((await signIn('own', stranger(1), phone)).status).toBe(200)
}, 60_000)

test('whoever signs in again and again holds nobody else up', async () => {
  const { signIn } = await startKnown()
  let times = 0
  const again = async () => {
    while (times < 150) {
      await signIn('secret', HOME)
      times++
    }
  }
  const all = Array.from({ length: 15 }, again)
  await expect.poll(() => times, { timeout: 10_000 }).toBeGreaterThan(15)
  const others = [1, 2, 3].map(async (number) => {
    expect((await signIn('secret', stranger(number))).status).toBe(200)
    return times
  })
  expect(Math.max(...(await Promise.all(others)))).toBeLessThan(100)
  await Promise.all(all)
}, 60_000)
