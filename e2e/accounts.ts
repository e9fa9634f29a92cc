import { type Page, test } from '@playwright/test'
import type { TokenGrant } from '../src/types/server.js'
import type { PushAnswer, PushRequest } from '../src/types/sync.js'
import { DEV_KEY, expect, openSetting, type Server } from './app.js'

/** Asks the server as another device would. */
export async function post<T>(server: Server, path: string, body: object, token = ''): Promise<T> {
  const answer = await fetch(`${server.address}/api/${path}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', ...(token && { Authorization: token }) },
    body: JSON.stringify(body),
  })
  return answer.json()
}

/** The last code that went out to a phone number or an e-mail address. */
export async function codeFor(server: Server, address: string): Promise<string> {
  const sent: { to: string; code: string }[] = await (
    await fetch(`${server.address}/dev/outbox?key=${DEV_KEY}`)
  ).json()
  return sent.find(({ to }) => to === address)?.code ?? ''
}

/** Tests share a server: `lin` is somebody else in each of them. A whole address stays as it is. */
export const addressOf = (name: string): string =>
  name.includes('@') ? name : `${name}@${test.info().testId}.example`

/** Signs in with an e-mail code, which makes the account at the first time. */
export async function enter(server: Server, name: string): Promise<TokenGrant> {
  const address = addressOf(name)
  const { token } = await post<{ token: string }>(server, 'email/code', { email: address })
  return post(server, 'email/token', {
    email: address,
    token,
    code: await codeFor(server, address),
  })
}

/** An id for a row of the account, as no other account has it. */
export const rowId = ({ properties }: TokenGrant, name: string | number): string =>
  `${properties.id.slice(0, 20)}-${name}`

/** Brings rows to an account that has none yet, as its other device would. */
export async function addRecord(
  server: Server,
  { access_token, properties }: TokenGrant,
  created: PushRequest['created'],
): Promise<void> {
  const push = { owner: properties.id, id: 'first', since: 0, created, updated: {}, deleted: {} }
  const answer = await post<PushAnswer>(server, 'push', push, access_token)
  expect(answer.code).toBe(200)
}

/** Signs in with an e-mail code on the sign-in screen, as a person does. */
export async function signIn(app: Page, server: Server, name: string): Promise<void> {
  const address = addressOf(name)
  await app.getByTestId('sign-in-email').click()
  await app.getByTestId('consent').click()
  await app.getByTestId('email').fill(address)
  await app.getByTestId('email-send').click()
  await app.getByTestId('email-code').waitFor()
  await app.getByTestId('email-code').fill(await codeFor(server, address))
  await expect(app.getByTestId('sign-in')).toHaveCount(0)
}

export async function signOut(app: Page): Promise<void> {
  await openSetting(app, 'session')
  await app.getByRole('button', { name: '退出登录' }).last().click()
}

/** The server knows the user no more; the app learns it when it next comes to the foreground. */
export async function endSignIn(app: Page): Promise<void> {
  await app.route('**/api/**', (route) => route.fulfill({ status: 401, json: {} }))
  const answer = app.getByTestId('alert').getByRole('button', { name: '登录' })
  // Just after a sign-in the app may not listen yet.
  await expect(async () => {
    await app.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
    await expect(answer).toBeVisible({ timeout: 5000 })
  }).toPass()
  await answer.click()
  await app.unroute('**/api/**')
}
