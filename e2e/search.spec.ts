import type { Page } from '@playwright/test'
import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, type Server, setMood, test } from './app.js'

test.use({ outside: 'stand-in' })

const own = (app: Page) => app.getByTestId('search-own')
const hits = (app: Page) => app.getByTestId('search-hit')

async function openSearch(app: Page, server: Server, email: string): Promise<void> {
  const grant = await enter(server, email)
  const book = { id: rowId(grant, 1), type: 1, title: '我的活着', created_at: 1 }
  await addRecord(server, grant, { user_items: [book] })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await expect(app.getByTestId('loading-overlay')).toHaveCount(0)
  await expect(app.getByTestId('home-list-item')).toHaveText(/我的活着/)
  await app.getByTestId('tab-search').click()
}

async function search(app: Page, words: string): Promise<void> {
  await app.getByTestId('search-input').fill(words)
  await app.getByTestId('search-input').press('Enter')
}

test.afterEach(({ server }) => setMood(server, 'all', 'well'))

test('a work goes from the search over its preview into the record', async ({ app, server }) => {
  await openSearch(app, server, 'road')
  await setMood(server, 'douban', 'slow&seconds=3')
  await search(app, '活着')
  await expect(own(app)).toHaveText(/我的活着/)
  await expect(app.getByTestId('search-waiting')).toContainText('豆瓣')
  const hit = hits(app).filter({ hasText: '豆瓣' }).first()
  await expect(hit).toBeVisible()
  await expect(app.getByRole('status')).toHaveText(/^\d+ 条结果$/)
  await setMood(server, 'douban', 'well')

  await hit.dblclick()
  await expect(app.getByTestId('preview')).toHaveCount(1)
  await expect(app.getByTestId('preview-title')).toHaveText('活着')
  await expect(app.getByTestId('preview-isbn')).toBeVisible()
  await app.getByTestId('preview-todo').click()
  await expect(app.getByTestId('record-form')).toBeVisible()
  await app.getByTestId('record-confirm').click()

  await expect(app.getByTestId('record-form')).toHaveCount(0)
  await expect(app.getByTestId('search-input')).toHaveValue('活着')
  await expect(own(app)).toHaveCount(2)

  // Once its record is deleted, it can be taken anew.
  await own(app).last().click()
  await app.getByTestId('item-more').click()
  await app.getByText('删除', { exact: true }).click()
  await app.getByRole('button', { name: '确认' }).click()
  await expect(own(app)).toHaveCount(1)
  await expect(hit).toBeVisible()
})

test('the answer to an older question never shows', async ({ app, server }) => {
  await openSearch(app, server, 'races')
  await setMood(server, 'all', 'slow&seconds=2')
  await search(app, '三体')
  await expect(app.getByTestId('search-waiting')).toBeVisible()
  await app.waitForTimeout(300)
  await setMood(server, 'all', 'well')
  await search(app, '活着')
  await expect(hits(app).first()).toContainText('活着')
  await app.waitForTimeout(2500)
  await expect(hits(app).filter({ hasText: '三体' })).toHaveCount(0)

  await setMood(server, 'all', 'slow&seconds=1')
  await search(app, '三体')
  await app.getByTestId('search-input-clear').click()
  await app.waitForTimeout(1500)
  await expect(hits(app)).toHaveCount(0)
})

test('sites that say nothing hold up neither the others nor the app', async ({ app, server }) => {
  await openSearch(app, server, 'silent')
  await setMood(server, 'all', 'slow&seconds=60')
  await setMood(server, 'qimao', 'well')
  await search(app, '默读')
  await expect(hits(app)).toContainText(['七猫'])
  const ownRequest = () =>
    app.evaluate(
      async () => (await fetch('/api/discover', { signal: AbortSignal.timeout(2000) })).status,
    )
  expect(await ownRequest()).toBe(401)
  expect(await ownRequest()).toBe(401)
})

test('a late hit that fits goes to the top, unless somebody reads already', async ({
  app,
  server,
}) => {
  await openSearch(app, server, 'late')
  await setMood(server, 'all', 'gone')
  await setMood(server, 'douban', 'well')
  await setMood(server, 'weread', 'slow&seconds=3')
  for (const reads of [false, true]) {
    await search(app, '三体')
    await expect(hits(app).first()).toContainText('豆瓣')
    if (reads) await hits(app).first().focus()
    await expect(app.getByTestId('search-waiting')).toHaveCount(0)
    await expect(hits(app).first()).toContainText(reads ? '豆瓣' : '微信阅读')
    await expect(hits(app).filter({ hasText: '微信阅读' }).first()).toBeVisible()
  }
})

test('without the network the search shows what there is and says what is missing', async ({
  app,
  server,
}) => {
  await openSearch(app, server, 'dead')
  await setMood(server, 'all', 'gone')
  await search(app, '活着')
  await expect(own(app)).toHaveCount(1)
  await expect(app.getByTestId('search-notice')).toBeVisible()
  await setMood(server, 'all', 'well')
  await app.getByTestId('search-retry').click()
  await expect(hits(app).first()).toBeVisible()
  await expect(app.getByTestId('search-notice')).toHaveCount(0)
})

test('the choice of sources counts once it is saved, and stays', async ({ app, server }) => {
  await openSearch(app, server, 'sources')
  const douban = app.getByTestId('source-book-豆瓣')
  await search(app, '活着')
  await expect(hits(app).filter({ hasText: '豆瓣' }).first()).toBeVisible()

  await app.getByTestId('search-setting').click()
  await douban.click()
  await app.getByTestId('search-settings').getByTestId('header-back').click()
  await app.getByTestId('search-setting').click()
  await expect(douban).toHaveAttribute('aria-checked', 'true')
  await douban.click()
  await app.getByTestId('search-settings-save').click()
  await expect(app.getByText('保存成功')).toBeVisible()
  await app.reload()

  await app.getByTestId('tab-search').click()
  await search(app, '活着')
  await expect(hits(app).first()).toBeVisible()
  await expect(app.getByTestId('search-waiting')).toHaveCount(0)
  await expect(hits(app).filter({ hasText: '豆瓣' })).toHaveCount(0)
  await app.getByTestId('search-setting').click()
  await expect(douban).toHaveAttribute('aria-checked', 'false')
})

test('visitors, whom the relay does not serve, sign in and then find works', async ({
  app,
  server,
}) => {
  const grant = await enter(server, 'keeps')
  const pubdate = new Date().toISOString().slice(0, 10)
  const book = {
    id: rowId(grant, 1),
    type: 1,
    title: '今天的书',
    did: '1',
    origin: 'douban',
    pubdate,
  }
  await addRecord(server, grant, { user_items: [{ ...book, created_at: 1 }] })
  await app.getByTestId('tab-search').click()
  await search(app, '活着')
  await app.getByTestId('search-sign-in').click()
  await signIn(app, server, 'visitor')
  await expect(hits(app).first()).toContainText('活着')
  await app.getByTestId('search-input-clear').click()
  await expect(app.getByTestId('discover-item').filter({ hasText: '今天的书' })).toBeVisible()
})
