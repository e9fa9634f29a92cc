/*
 * Walks one account through the app's settings and checks that appearance, language, font size,
 * time zone and start of the week take effect at once. The path is a single long one: choices are
 * saved, compared with what the page really computes for its styles, and compared again after a
 * reload. Screens are left from the inside out, since each back button is looked up within its own
 * screen.
 */
import type { Page } from '@playwright/test'
import { signIn } from './accounts.js'
import { expect, openSetting, test } from './app.js'

async function choose(app: Page, row: string, option: number) {
  await app.getByTestId(row).click()
  await app.getByTestId(`action-sheet-option-${option}`).click()
}

/** What every screen shares: the page's language and ground, and the size of its title. */
const looks = (app: Page) =>
  app.evaluate(() => {
    // Without a title on the screen letters becomes null, so a poll goes on instead of failing
    // with an exception.
    const title = document.querySelector('[data-testid="header-title"]')
    return {
      language: document.documentElement.lang,
      ground: getComputedStyle(document.documentElement).backgroundColor,
      letters: title && getComputedStyle(title).fontSize,
    }
  })

const back = (app: Page, screen: string) =>
  app.getByTestId(screen).getByTestId('header-back').click()

test('the whole app follows the settings at once, and after a restart', async ({ app, server }) => {
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'settings')

  await openSetting(app, 'system')
  const screen = app.getByTestId('system-setting')
  await choose(app, 'appearance', 1)
  await choose(app, 'language', 2)
  await app.getByTestId('font-size-slider').press('End')
  await expect(app.getByTestId('font-size')).toContainText('偏大')
  await expect(screen.getByTestId('header-title')).toHaveText('系统设置')
  // By now the texts of all languages are there.
  await app.context().setOffline(true)
  // Saved without a network, so the title can turn English only with texts that are already
  // loaded.
  await app.getByTestId('system-setting-save').click()
  await expect(screen.getByTestId('header-title')).toHaveText('System Setting')
  await app.context().setOffline(false)
  const chosen = { language: 'en', ground: 'rgb(18, 18, 18)', letters: '20px' }
  await expect.poll(() => looks(app)).toEqual(chosen)

  // A browser cannot set its clock to another zone: there the choice lasts as long as the page.
  await expect(app.getByTestId('time-zone')).toContainText('Follow system')
  await app.getByTestId('time-zone').click()
  // A name that matches no zone brings up the empty result.
  await app.getByTestId('zone-search').fill('Atlantis')
  await expect(app.getByText('No time zone found')).toBeVisible()
  await app.getByTestId('zone-chosen').click()
  await expect(app.getByTestId('zone-chosen')).toHaveAttribute('aria-checked', 'true')
  await expect(app.getByTestId('zone-system')).toHaveAttribute('aria-checked', 'false')
  await back(app, 'time-zone-setting')
  await expect(app.getByTestId('time-zone')).toContainText('China')
  await back(app, 'system-setting')

  await app.getByTestId('setting-calendar').click()
  await choose(app, 'week-start', 1)
  await app.getByTestId('calendar-setting-save').click()
  await back(app, 'calendar-setting')
  await back(app, 'settings')
  // The matches come in document order, so a week that starts on Sunday would give Sun before Mon.
  const weekStartsOnMonday = async () => {
    await app.getByTestId('tab-Calendar').click()
    const weekdays = app.getByTestId('year-calendar').getByText(/^(Sun|Mon)$/)
    await expect(weekdays).toHaveText(['Mon', 'Sun'])
  }
  await weekStartsOnMonday()

  // The reload drops what the page held in memory; what still holds afterwards was stored.
  await app.reload()
  await weekStartsOnMonday()
  await openSetting(app, 'system')
  await expect.poll(() => looks(app)).toEqual(chosen)
  // This choice is not saved, so going back must discard it and leave the dark ground in place.
  await choose(app, 'appearance', 0)
  await back(app, 'system-setting')
  await expect.poll(() => looks(app)).toEqual(chosen)

  await app.getByTestId('setting-session').click()
  await app.getByRole('button', { name: 'Logout' }).last().click()
  await expect(app.getByTestId('sign-in')).toBeVisible()
})
