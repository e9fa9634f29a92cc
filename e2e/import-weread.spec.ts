import type { Page } from '@playwright/test'
import { signIn, signOut } from './accounts.js'
import { expect, goBack, openSetting, type Server, test } from './app.js'

test.use({ outside: 'stand-in' })
// All share one stand-in, whose days pass for everybody.
test.describe.configure({ mode: 'serial', timeout: 120_000 })

const KEY = 'wrk-nomra-5f2c8e1b7a94'

const letDayPass = (server: Server) => fetch(`${server.outside}/day`, { method: 'POST' })

async function openWeread(app: Page, server: Server, email: string) {
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await openSetting(app, 'import')
  await app.getByTestId('deliver-weread').click()
}

async function sync(app: Page, key = '') {
  if (key) await app.getByTestId('weread-key').fill(key)
  await app.getByTestId('weread-key-sync').click()
}

const result = (app: Page) => app.getByTestId('import-result')
const ended = { timeout: 60_000 }

test('a key brings books, notes and lists, and the next day only what is new', async ({
  app,
  server,
}) => {
  await openWeread(app, server, 'weread')
  await sync(app, 'wrong')
  await expect(app.getByText('微信读书同步失败')).toBeVisible()
  await expect(app.getByTestId('weread-key')).toHaveValue('wrong')

  await sync(app, ` ${KEY} `)
  // The page is left and comes back in the middle of it.
  await expect(app.getByTestId('import-status')).toHaveText(/正在同步图书/)
  await expect(app.getByTestId('weread-key')).toHaveValue('wrk-nomr**********7a94')
  await app.goBack()
  await expect(app.getByTestId('deliver-weread')).toContainText('同步中')
  await app.getByTestId('deliver-weread').click()
  await expect(result(app)).toHaveText(/^新增 7\d，更新 0，跳过 0，导入笔记 2\d\d，失败 0/, ended)

  await sync(app)
  await expect(result(app)).toHaveText(/^新增 0，更新 0，跳过 7\d，导入笔记 0，/)
  await letDayPass(server)
  await sync(app)
  await expect(result(app)).toHaveText(
    /^新增 \d，更新 [1-9]，跳过 [67]\d，导入笔记 [1-9]\d?，失败 0/,
  )
})

test('imported notes are cleared and come back at once', async ({ app, server }) => {
  await openWeread(app, server, 'weread-again')
  await sync(app, KEY)
  await expect(result(app)).toBeVisible(ended)
  const notes = /导入笔记 (\d+)/.exec(await result(app).innerText())?.[1]
  await app.getByTestId('weread-reset').click()
  await app.getByTestId('alert').getByRole('button', { name: '确认' }).click()
  await expect(app.getByText(`已清理 ${notes} 条笔记`)).toBeVisible(ended)
  await sync(app)
  await expect(result(app)).toContainText(`新增 0，`, ended)
  await expect(result(app)).toContainText(`导入笔记 ${notes}，失败 0`)
})

test('a key that is being checked goes to no other account', async ({ app, server }) => {
  await openWeread(app, server, 'weread-first')
  let answer = () => {}
  const signedIn = new Promise<void>((resolve) => {
    answer = resolve
  })
  await app.route('**/relay', async (route) => {
    const response = await route.fetch()
    await signedIn
    await route.fulfill({ response })
  })
  const checked = app.waitForResponse('**/relay')
  await sync(app, KEY)
  for (const page of ['deliver', 'settings', 'tab-Person']) {
    await goBack(app)
    await expect(app.getByTestId(page)).toBeVisible()
  }
  await signOut(app)
  await signIn(app, server, 'weread-second')
  answer()
  await (await checked).finished()
  await openSetting(app, 'import')
  await expect(app.getByTestId('deliver-weread')).toContainText('未配置')
})
