import type { Page } from '@playwright/test'
import type { SyncRow } from '../src/types/sync.js'
import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, IN_PLACE, type Server, test } from './app.js'

test.use({ outside: 'stand-in' })

/** Signs in to an account that has one series, and opens its page. */
async function openSeries(app: Page, server: Server, name: string, series: Omit<SyncRow, 'id'>) {
  const email = `${name}@seasons.example`
  const grant = await enter(server, email)
  const work = { type: 2, origin: 'tmdb', tickets: '{"mediaType":"tv"}', created_at: 1, ...series }
  await addRecord(server, grant, { user_items: [{ id: rowId(grant, 1), ...work }] })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await app.getByTestId('head-tab-movie').click()
  await app.getByTestId('home-list-item').filter({ visible: true }).click()
}

const cards = (app: Page) => app.getByTestId('episode-card')
const season = (app: Page, number: number) => app.getByTestId(`season-${number}`)

test('an imported series shows its seasons, of which the one tapped last counts', async ({
  app,
  server,
}) => {
  await openSeries(app, server, 'imported', {
    title: 'Fleabag',
    origin: 'letterboxd',
    did: '27328',
    extra: JSON.stringify({ letterboxd: { tmdbId: '27304', mediaType: 'tv' } }),
  })
  await expect(season(app, 10)).toHaveAttribute('aria-selected', 'true')
  await expect(cards(app).first()).toContainText('22:00')

  const asked = (number: number) =>
    app.waitForRequest((request) =>
      (request.headers()['x-relay-url'] ?? '').includes(`/tv/27304/season/${number}?`),
    )
  let release = () => {}
  const held = new Promise<void>((resolve) => {
    release = resolve
  })
  await app.route('**/relay**', async (route) => {
    if (route.request().headers()['x-relay-url']?.includes('/season/9?')) await held
    await route.continue()
  })
  const both = Promise.all([asked(9), asked(8)])
  await season(app, 9).evaluate((tab) => {
    const next = tab.parentElement?.querySelector<HTMLElement>('[data-testid="season-8"]')
    if (tab instanceof HTMLElement) tab.click()
    next?.click()
  })
  await both
  await expect(season(app, 8)).toHaveAttribute('aria-selected', 'true')
  release()
  // The indicator waits for both.
  await expect(app.getByTestId('loading-overlay')).toHaveCount(0)
  await expect(season(app, 8)).toHaveAttribute('aria-selected', 'true')

  await app.unroute('**/relay**')
  await app.route('**/relay**', (route) => route.abort())
  await season(app, 7).click(IN_PLACE)
  await expect(app.getByTestId('season-retry')).toHaveText('加载失败，点击重试')
  await app.unroute('**/relay**')
  await app.getByTestId('season-retry').click(IN_PLACE)
  await expect(cards(app).first()).toContainText('第 1 集')
  await expect(season(app, 7)).toHaveAttribute('aria-selected', 'true')
})
