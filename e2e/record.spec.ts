import type { Page, Route } from '@playwright/test'
import type { TokenGrant } from '../src/types/server.js'
import type { SyncAnswer } from '../src/types/sync.js'
import { addRecord, enter, post, rowId, signIn, signOut } from './accounts.js'
import { expect, type Server, test } from './app.js'
import { damageRecord } from './damage.js'
import { changeElsewhere, returnToApp } from './other-device.js'

/** An account with one book on the server. */
async function accountWith(server: Server, email: string, title: string) {
  const grant = await enter(server, email)
  await addRecord(server, grant, {
    user_items: [{ id: rowId(grant, 1), type: 1, title, created_at: 1 }],
  })
  return grant
}

const books = (app: Page) => app.getByTestId('home-list-item').filter({ visible: true })

/** Changes the dates of the book, which the server does not get to know. */
async function changeUnsent(app: Page): Promise<void> {
  await app.route('**/api/push', (route) => route.abort())
  await books(app).click({ delay: 700 })
  await app.getByTestId('action-sheet-option-0').click()
  await expect(app.getByText('同步失败')).toBeVisible()
}

/** The books on the server, and whether they have a date. */
async function onServer(server: Server, { properties, access_token }: TokenGrant) {
  const request = { owner: properties.id, since: 0 }
  const { data } = await post<{ data: SyncAnswer }>(server, 'sync', request, access_token)
  return data.rows.user_items?.map(({ title, stime = 0 }) => [title, Number(stime) > 0])
}

test('two accounts on one device keep to themselves, unsent changes too', async ({
  app,
  server,
}) => {
  const lin = await accountWith(server, 'lin', '三体')
  await accountWith(server, 'chen', '活着')
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'lin')
  await expect(books(app)).toHaveText('三体')

  await changeUnsent(app)
  await signOut(app)
  await app.unroute('**/api/push')
  await signIn(app, server, 'chen')
  await expect(books(app)).toHaveText('活着')

  await signOut(app)
  await signIn(app, server, 'lin')
  await expect(books(app)).toHaveText('三体')
  await expect.poll(() => onServer(server, lin)).toEqual([['三体', true]])
})

test('a return to the app brings what a sync under way has just missed', async ({
  app,
  server,
}) => {
  const id = rowId(await accountWith(server, 'lin', '三体'), 1)
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'lin')
  await expect(books(app)).toHaveText('三体')

  let hand = () => {}
  const missed = new Promise<void>((resolve) => {
    hand = resolve
  })
  const asked = new Promise<void>((resolve) => {
    const answerLate = async (route: Route) => {
      const response = await route.fetch()
      resolve()
      await missed
      await route.fulfill({ response })
    }
    void app.route('**/api/sync', answerLate, { times: 1 })
  })
  await returnToApp(app)
  await asked
  await changeElsewhere(server, 'lin', { user_items: [{ id, title: '活着' }] })
  await returnToApp(app)
  hand()
  await expect(books(app)).toHaveText('活着')
})

test('a record whose files the browser has dropped is fetched anew', async ({ app, server }) => {
  await accountWith(server, 'lin', '边城')
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'lin')
  await app.clock.install()
  await app.reload()
  await expect(books(app)).toHaveText('边城')
  const reloaded = app.waitForEvent('load')
  // A private window does so while the machine sleeps.
  await app.evaluate(() => {
    Reflect.set(FileSystemDirectoryHandle.prototype, 'keys', async function* () {})
  })
  await app.clock.runFor(60_000)
  await reloaded
  await expect(books(app)).toHaveText('边城')
})

test('a damaged record is told, and comes back from the server with what was not sent', async ({
  app,
  server,
}) => {
  const wu = await accountWith(server, 'wu', '围城')
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'wu')
  await expect(books(app)).toHaveText('围城')
  await changeUnsent(app)
  // The next change or start would send it.
  await app.unroute('**/api/push')
  await damageRecord(app)

  const told = app.getByText('本机的记录文件已损坏，正在从服务器恢复')
  await app.goto('/')
  await expect(told).toBeVisible()
  await expect(books(app)).toHaveText('围城')
  await expect.poll(() => onServer(server, wu)).toEqual([['围城', true]])
  await app.reload()
  await expect(books(app)).toHaveText('围城')
  await expect(told).toHaveCount(0)
})
