import type { Browser, Page } from '@playwright/test'
import { digestPassword } from '../src/services/password.js'
import type { SyncAnswer } from '../src/types/sync.js'
import { addRecord, addressOf, codeFor, enter, post, rowId, signIn } from './accounts.js'
import { expect, openSetting, type Server, test, toast } from './app.js'

const books = (app: Page) => app.getByTestId('home-list-item').filter({ visible: true })

/** Another device with the app on it. */
async function otherDevice(browser: Browser, server: Server): Promise<Page> {
  const app = await (await browser.newContext()).newPage()
  await app.goto(server.address)
  await app.getByTestId('policy-agree').click()
  await app.getByTestId('policy-dialog').waitFor({ state: 'detached' })
  return app
}

async function enterApp(app: Page, server: Server, email: string) {
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await expect(app.getByTestId('loading-overlay')).toHaveCount(0)
}

async function signInByPassword(app: Page, email: string, password: string) {
  await app.getByTestId('sign-in-password').click()
  await app.getByTestId('consent').click()
  await app.getByTestId('account').fill(email)
  await app.getByTestId('sign-in').getByTestId('password').fill(password)
  await app.keyboard.press('Enter')
  await expect(app.getByTestId('sign-in')).toHaveCount(0)
}

/** An account with a password and one book. */
async function accountWith(server: Server, email: string, password: string, title: string) {
  const grant = await enter(server, email)
  const passwords = {
    password: digestPassword(''),
    resetPassword: digestPassword(password),
  }
  await post(server, 'user/reset-password', passwords, grant.access_token)
  await addRecord(server, grant, {
    user_items: [{ id: rowId(grant, 1), type: 1, title, created_at: 1 }],
  })
  return grant
}

async function changePassword(app: Page, old: string, next: string, again = next) {
  const screen = app.getByTestId('reset-password')
  await screen.getByTestId('old-password').fill(old)
  await screen.getByTestId('password').fill(next)
  await screen.getByTestId('confirmation').fill(again)
  await app.keyboard.press('Enter')
}

test('a new password signs out every device, and none loses what it has not sent', async ({
  app,
  browser,
  server,
}) => {
  const email = addressOf('two-devices')
  await accountWith(server, email, 'first-1', '三体')
  const tablet = await otherDevice(browser, server)
  await enterApp(tablet, server, email)
  await expect(books(tablet)).toHaveText('三体')
  await tablet.route('**/api/push', (route) => route.abort())
  await books(tablet).click({ delay: 700 })
  await tablet.getByTestId('action-sheet-option-0').click()
  await toast(tablet, '同步失败')

  await enterApp(app, server, email)
  await openSetting(app, 'account')
  await app.getByTestId('account-password').click()
  const message = app.getByTestId('reset-password-message')
  await changePassword(app, 'first-1', 'second-2', 'second-2 ')
  await expect(message).toHaveText('两次输入的密码不一致')
  await changePassword(app, 'wrong', 'second-2')
  await toast(app, '密码错误，请重试')
  await expect(message).toHaveCount(0)
  await expect(app.getByTestId('old-password')).toHaveValue('wrong')
  await changePassword(app, 'first-1', 'second-2')
  await toast(app, '重置成功')
  await signInByPassword(app, email, 'second-2')
  await expect(books(app)).toHaveText('三体')

  await tablet.unroute('**/api/push')
  await tablet.reload()
  await expect(tablet.getByTestId('alert')).toContainText('请重新登录')
  await expect(books(tablet)).toHaveCount(0)
  await tablet.getByTestId('alert').getByRole('button', { name: '登录' }).click()
  await signInByPassword(tablet, email, 'second-2')
  await expect(books(tablet)).toHaveText('三体')
  const started = async () => {
    const { access_token, properties } = await enter(server, email)
    const request = { owner: properties.id, since: 0 }
    const { data } = await post<{ data: SyncAnswer }>(server, 'sync', request, access_token)
    return data.rows.user_items?.map(({ stime = 0 }) => Number(stime) > 0)
  }
  await expect.poll(started).toEqual([true])
  await tablet.context().close()
})

test('a phone number is bound by its code, unless another account has it', async ({
  app,
  server,
}) => {
  const taken = '13800000031'
  const own = '13900000032'
  const sent = await fetch(`${server.address}/api/user/verifycode?phone=${taken}`)
  const { data: bizId } = await sent.json()
  const form = { phone: taken, password: digestPassword('x'), nickname: '先来的人', bizId }
  await post(server, 'user/register', { ...form, code: await codeFor(server, taken) })

  await enterApp(app, server, 'phone')
  await openSetting(app, 'account')
  const row = app.getByTestId('account-phone')
  const screen = app.getByTestId('reset-phone')
  const submit = screen.getByTestId('reset-phone-submit')
  const send = async (phone: string) => {
    await screen.getByTestId('phone').fill(phone)
    const picture = (await screen.getByTestId('verification-code').textContent()) ?? ''
    await screen.getByTestId('captcha').fill(picture.toLowerCase())
    await screen.getByTestId('code-send').click()
  }

  await row.click()
  await screen.getByTestId('phone').fill('12000000000')
  await screen.getByTestId('code-send').click()
  await toast(app, '校验码不正确')
  await send('12000000000')
  await toast(app, '手机号不正确')
  await send(taken)
  await toast(app, '验证码已发送')
  await expect(screen.getByTestId('code-send')).toHaveText(/^(60|59|58)s$/)
  await screen.getByTestId('code').fill(await codeFor(server, taken))
  await submit.click()
  await toast(app, '该手机号已被绑定过')
  await screen.getByTestId('header-back').click()

  await row.click()
  await send(own)
  await toast(app, '验证码已发送')
  const code = await codeFor(server, own)
  const wrong = code === '000000' ? '111111' : '000000'
  await screen.getByTestId('code').fill(wrong)
  await submit.click()
  await toast(app, '验证码错误')
  await expect(screen.getByTestId('captcha')).toHaveValue('')
  await expect(screen.getByTestId('code')).toHaveValue(wrong)
  await screen.getByTestId('code').fill(code)
  await submit.click()
  await toast(app, '绑定成功')
  await expect(screen).toHaveCount(0)
  await expect(row).toContainText(own)
})

/** What the browser keeps for the app: small records, and the files of the database. */
const storedTexts = (app: Page, withFiles: boolean) =>
  app.evaluate(async (all) => {
    const texts: string[] = []
    const answer = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve, reject) => {
        request.onsuccess = () => resolve(request.result)
        request.onerror = () => reject(request.error)
      })
    const database = await answer(indexedDB.open('nomra'))
    for (const name of database.objectStoreNames) {
      const rows = database.transaction(name).objectStore(name)
      const entries = await Promise.all([answer(rows.getAllKeys()), answer(rows.getAll())])
      texts.push(JSON.stringify(entries))
    }
    database.close()
    if (!all) return texts
    const storage = await navigator.storage.getDirectory()
    const folder = await storage.getDirectoryHandle('expo-sqlite')
    for await (const entry of folder.values()) {
      if (entry instanceof FileSystemFileHandle) texts.push(await (await entry.getFile()).text())
    }
    return texts
  }, withFiles)

test('a closed account leaves the device, and the other one on it stays', async ({
  app,
  server,
}) => {
  const staying = await accountWith(server, 'staying', 'x', '活着')
  const leaving = await accountWith(server, 'leaving-device', 'x', '将要忘记的书')
  await enterApp(app, server, 'staying')
  await expect(books(app)).toHaveText('活着')
  await openSetting(app, 'session')
  await app.getByRole('button', { name: '退出登录' }).last().click()
  await signIn(app, server, 'leaving-device')
  await expect(books(app)).toHaveText('将要忘记的书')
  await openSetting(app, 'account')
  await app.getByTestId('account-deactivate').click()
  await app.getByRole('button', { name: '确认' }).click()
  await expect(app.getByTestId('sign-in')).toBeVisible()

  const { id } = leaving.properties
  await expect.poll(async () => (await storedTexts(app, false)).join()).not.toContain(id)
  await app.goto('/favicon.ico')
  const left = (await storedTexts(app, true)).join()
  for (const trace of ['将要忘记的书', id, 'leaving-device']) {
    expect(left).not.toContain(trace)
  }
  expect(left).toContain('活着')
  expect(left).toContain(staying.properties.id)
})
