import type { Page, Route } from '@playwright/test'
import type { SyncAnswer } from '../src/types/sync.js'
import { enter, post, signIn } from './accounts.js'
import { expect, openSetting, type Server, test, toast } from './app.js'

test.use({ outside: 'stand-in' })
// All share one stand-in, whose days pass for everybody.
test.describe.configure({ mode: 'serial' })

/** The pauses between two requests are not waited out, in this page and after a reload. */
async function hurry(page: Page) {
  const shorten = () => {
    const shorter = new Map([
      [2000, 5],
      // Long enough to be seen.
      [10_000, 3000],
    ])
    const wait = window.setTimeout
    const quick = (work: TimerHandler, ms = 0, ...rest: unknown[]) =>
      wait(work, shorter.get(ms) ?? ms, ...rest)
    window.setTimeout = Object.assign(quick, wait)
  }
  await page.addInitScript(shorten)
  await page.evaluate(shorten)
}

/** What becomes of the questions about music, the third of the five categories. */
const atMusic = (app: Page, answer: (route: Route) => Promise<void>) =>
  app.route('**/relay', (route) => {
    const address = route.request().headers()['x-relay-url'] ?? ''
    return address.includes('type=music') ? answer(route) : route.continue()
  })

const tellOutside = (server: Server, what: string) =>
  fetch(`${server.outside}/${what}`, { method: 'POST' })

async function openDouban(app: Page, server: Server, email: string) {
  await hurry(app)
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await openSetting(app, 'import')
  await app.getByTestId('deliver-douban').click()
}

async function enterId(app: Page, id: string) {
  await app.getByTestId('douban-id').fill(id)
  await app.getByTestId('douban-id-sync').click()
  await expect(app.getByTestId('alert')).toContainText('书架旁的人')
  await app.getByTestId('alert').getByRole('button', { name: '确认' }).click()
}

const result = (app: Page) => app.getByTestId('import-result')

/** The titles of the works that the server holds for the user. */
async function worksOf(server: Server, email: string): Promise<string[]> {
  const { access_token, properties } = await enter(server, email)
  const titles: string[] = []
  for (let since = 0, more = true; more; ) {
    const { data } = await post<{ data: SyncAnswer }>(
      server,
      'sync',
      { owner: properties.id, since },
      access_token,
    )
    titles.push(...(data.rows.user_items ?? []).map(({ title }) => String(title)))
    since = data.time
    more = data.more
  }
  return titles
}

test('a life on Douban comes in under its name, and the next day only what is new', async ({
  app,
  server,
}) => {
  await openDouban(app, server, 'douban')
  let goOn = () => {}
  const cameBack = new Promise<void>((resolve) => {
    goOn = resolve
  })
  await atMusic(app, async (route) => {
    await cameBack
    await route.continue()
  })
  await enterId(app, 'https://www.douban.com/people/nomra/?from=x')
  await expect(app.getByTestId('douban-id')).toHaveValue('nomra')
  const status = app.getByTestId('import-status')
  await expect(status).toContainText('3 / 5')
  await app.goBack()
  await expect(app.getByTestId('deliver-douban')).toContainText('同步中')
  await app.getByTestId('deliver-douban').click()
  await expect(status).toContainText('3 / 5')
  goOn()
  await expect(result(app)).toHaveText('新增 177，更新 0，跳过 0，导入感想 52。')
  await expect.poll(() => worksOf(server, 'douban')).toHaveLength(177)

  await tellOutside(server, 'day')
  await app.getByTestId('douban-id-sync').click()
  await expect(result(app)).toHaveText(/^新增 1，/)
  await expect.poll(() => worksOf(server, 'douban')).toHaveLength(178)
})

test('a network that fails in the middle loses nothing, and later news come by themselves', async ({
  app,
  server,
}) => {
  const email = 'offline'
  await openDouban(app, server, email)
  await app.route('**/relay', (route) => route.abort())
  await app.getByTestId('douban-id').fill('nomra')
  await app.getByTestId('douban-id-sync').click()
  // Nobody has said that there is no such user.
  await toast(app, '同步失败')
  await app.unroute('**/relay')
  await atMusic(app, (route) => route.abort())
  await enterId(app, 'nomra')
  await expect(app.getByTestId('import-status')).toHaveText('同步失败')
  await expect(app.getByTestId('douban-id')).toHaveValue('nomra')
  await app.unroute('**/relay')
  await app.getByTestId('douban-id-sync').click()
  await expect(result(app)).toHaveText(/^新增 [1-9]\d*，更新 0，跳过 [1-9]/)
  const [added = 0, , skipped = 0] = ((await result(app).innerText()).match(/\d+/g) ?? []).map(
    Number,
  )
  await expect.poll(() => worksOf(server, email)).toHaveLength(added + skipped)

  await app.getByTestId('douban-auto').click()
  await expect(result(app)).toHaveText('新增 0，更新 0，跳过 0，导入感想 0。')
  await tellOutside(server, 'day?days=3')
  // The last import is more than an hour old.
  await app.addInitScript(() => {
    const { now } = Date
    Date.now = () => now() + 2 * 60 * 60_000
  })
  await app.reload()
  await expect
    .poll(async () => (await worksOf(server, email)).length)
    .toBeGreaterThan(added + skipped)
})

test('the app says how long Douban makes it wait', async ({ app, server }) => {
  await openDouban(app, server, 'wait')
  await tellOutside(server, 'mood?site=douban-mobile&mood=down&status=403&answers=1')
  await app.getByTestId('douban-id').fill('nomra')
  await app.getByTestId('douban-id-sync').click()
  await expect(app.getByTestId('import-pause')).toHaveText(/：(?:10|[789])$/)
  await expect(app.getByTestId('alert')).toContainText('书架旁的人')
})
