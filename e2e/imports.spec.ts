import type { Page } from '@playwright/test'
import { signIn } from './accounts.js'
import { expect, openSetting, type Server, test } from './app.js'

test.use({ outside: 'stand-in' })

/** The pauses between two requests are not waited out. */
const hurry = (page: Page) =>
  page.addInitScript(() => {
    const wait = window.setTimeout
    const quick = (work: TimerHandler, ms?: number, ...rest: unknown[]) =>
      wait(work, ms === 2000 ? 5 : ms, ...rest)
    window.setTimeout = Object.assign(quick, wait)
  })

const change = (server: Server, what: string) =>
  fetch(`${server.outside}/${what}`, { method: 'POST' })

async function openImport(app: Page, server: Server, email: string, service: string) {
  await hurry(app)
  await app.reload()
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await openSetting(app, 'import')
  await app.getByTestId(`deliver-${service}`).click()
}

test('a person brings in their life on Douban', async ({ app, server }) => {
  await openImport(app, server, 'douban@example.com', 'douban')
  await app.screenshot({ path: '/tmp/im/d1.png' })
  await app.getByTestId('douban-id').fill('https://www.douban.com/people/nomra/?x=1')
  await app.getByTestId('douban-id-sync').click()
  await expect(app.getByTestId('alert')).toContainText('书架旁的人')
  await app.screenshot({ path: '/tmp/im/d2.png' })
  await app.getByTestId('alert').getByRole('button', { name: '确认' }).click()
  await app.waitForTimeout(800)
  await app.screenshot({ path: '/tmp/im/d3.png' })
  await expect(app.getByTestId('import-result')).toBeVisible({ timeout: 30_000 })
  await app.screenshot({ path: '/tmp/im/d4.png' })
  console.log(await app.getByTestId('import-progress').innerText())
  await change(server, 'day')
  await app.getByTestId('douban-id-sync').click()
  await app.waitForTimeout(3000)
  console.log(await app.getByTestId('import-progress').innerText())
  await app.goBack()
  await app.waitForTimeout(600)
  await app.screenshot({ path: '/tmp/im/d5.png' })
})
