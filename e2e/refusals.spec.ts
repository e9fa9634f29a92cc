import type { Page } from '@playwright/test'
import { addRecord, enter, rowId, signIn, signOut } from './accounts.js'
import { expect, openSetting, type Server, test } from './app.js'
import { fillDevice } from './full-device.js'

/** Closes the page's storage connections, as browsers do to pages in the background. */
async function dropConnections(app: Page): Promise<void> {
  const dropped = await app.evaluate(() => {
    const connections: IDBDatabase[] = Reflect.get(window, 'connections')
    for (const connection of connections) connection.close()
    return connections.splice(0).length
  })
  expect(dropped).toBeGreaterThan(0)
}

test('a storage connection that the browser has dropped is opened again', async ({ page }) => {
  await page.addInitScript(() => {
    const connections: IDBDatabase[] = []
    Object.assign(window, { connections })
    const { open } = IDBFactory.prototype
    IDBFactory.prototype.open = function (...wanted) {
      const request = open.apply(this, wanted)
      request.addEventListener('success', () => connections.push(request.result))
      return request
    }
  })
  await page.goto('/')
  await page.getByTestId('policy-agree').click()
  await dropConnections(page)
  await openSetting(page, 'system')
  await page.getByTestId('appearance').click()
  await page.getByTestId('action-sheet-option-1').click()
  await dropConnections(page)
  await page.getByTestId('system-setting-save').click()
  const ground = () =>
    page.evaluate(() => getComputedStyle(document.documentElement).backgroundColor)
  await expect.poll(ground).toBe('rgb(18, 18, 18)')
  await page.reload()
  await expect.poll(ground).toBe('rgb(18, 18, 18)')
})

const FULL = '设备存储空间已满，请清理后重试'

/** An account with a work and a note on it, opened on a device that has the record then. */
async function openRecord(app: Page, server: Server, name: string): Promise<void> {
  const grant = await enter(server, name)
  const user_items = [{ id: rowId(grant, 'work'), title: '三体', type: 1, created_at: 1 }]
  const feeds = [
    {
      id: rowId(grant, 'note'),
      user_item_id: rowId(grant, 'work'),
      content: '看哭了',
      created_at: 1,
    },
  ]
  await addRecord(server, grant, { user_items, feeds })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, name)
}

const work = (app: Page) => app.getByTestId('home-list-item').filter({ visible: true })

test('whoever cannot write on a full device reads why', async ({ app, server }) => {
  await openRecord(app, server, 'full')
  await work(app).click()
  await fillDevice(app)
  const toast = app.getByTestId('toast').filter({ hasText: FULL })
  for (const choice of ['归档', '放弃']) {
    await app.getByTestId('item-more').click()
    await app.getByTestId('action-sheet').getByText(choice).click()
    await expect(toast).toBeVisible()
    await expect(toast).toHaveCount(0)
  }
  await app.getByTestId('header-back').filter({ visible: true }).last().click()
  await openSetting(app, 'system')
  await app.getByTestId('appearance').click()
  await app.getByTestId('action-sheet-option-1').click()
  await app.getByTestId('system-setting-save').click()
  await expect(toast).toBeVisible()
})

test('a sign-in that ends on a full device does not come back', async ({ app, server }) => {
  await openRecord(app, server, 'left')
  await expect(work(app)).toBeVisible()
  await fillDevice(app)
  await signOut(app)
  await expect(app.getByTestId('sign-in')).toBeVisible()
  // Otherwise the server would send away whoever comes without tokens.
  await app.route('**/api/**', (route) => route.abort())
  await app.reload()
  await expect(app.getByTestId('sign-in-tip')).toBeVisible()
  await expect(work(app)).toHaveCount(0)
})

test('whoever has used up the space on the server reads so, and can make room', async ({
  app,
  server,
}) => {
  await openRecord(app, server, 'space')
  await expect(work(app)).toBeVisible()
  await app.route('**/api/push', (route) => route.fulfill({ status: 413, json: { code: 413 } }))
  await work(app).click({ delay: 700 })
  await app.getByTestId('action-sheet-option-0').click()
  await expect(app.getByText('云端空间已用完')).toBeVisible()
  await app.getByTestId('tab-Person').click()
  await app.getByTestId('person-notes').click()
  await app.getByText('看哭了').click()
  await app.getByTestId('note-page-edit').click()
  await app.getByTestId('action-sheet').getByText('删除').click()
  await app.getByTestId('alert-confirm').click()
  await expect(app.getByText('删除成功')).toBeVisible()
})

test('a record that could not be fetched is not taken for an empty one', async ({
  app,
  server,
}) => {
  await app.route('**/api/sync', (route) => route.abort())
  await openRecord(app, server, 'missing')
  const missing = app.getByText('你的记录未能从服务器取回').filter({ visible: true })
  await expect(missing).toBeVisible()
  await app.reload()
  await expect(missing).toBeVisible()
  await app.getByTestId('tab-Person').click()
  await expect(missing).toBeVisible()
  await app.unroute('**/api/sync')
  await missing.click()
  await expect(missing).toHaveCount(0)
  await app.getByTestId('tab-Home').click()
  await expect(work(app)).toHaveText('三体')
})

test('a record that could not be fetched comes with the network', async ({ app, server }) => {
  await app.route('**/api/sync', (route) => route.abort())
  await openRecord(app, server, 'back')
  await expect(app.getByText('你的记录未能从服务器取回')).toBeVisible()
  await app.unroute('**/api/sync')
  await app.context().setOffline(true)
  await app.context().setOffline(false)
  await expect(work(app)).toHaveText('三体')
})

const ENGINE = '**/worker-*.js'

test('a start without the engine of the record says so, and the next try helps', async ({
  page,
}) => {
  await page.route(ENGINE, (route) => route.abort())
  await page.goto('/')
  await page.getByTestId('policy-agree').click()
  await expect(page.getByTestId('screen-error')).toBeVisible()
  await page.unroute(ENGINE)
  const retry = page.getByTestId('screen-error-retry')
  // What a gateway says while the server is away must not take the place of the app.
  await page.route('/', (route) => route.fulfill({ status: 502, body: 'Bad gateway' }))
  const refused = page.waitForResponse((response) => response.status() === 502)
  await retry.click()
  await refused
  await page.unroute('/')
  await retry.click()
  await expect(page.getByTestId('empty')).toBeVisible()
})

test('a window that may store nothing says so', async ({ page }) => {
  const refusal = `StorageManager.prototype.getDirectory = () =>
    Promise.reject(new DOMException('This is a private window.', 'SecurityError'));`
  await page.addInitScript(refusal)
  await page.route(ENGINE, async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, body: refusal + (await response.text()) })
  })
  await page.goto('/')
  await expect(page.getByText('Nomra 无法在此窗口保存数据')).toBeVisible()
})
