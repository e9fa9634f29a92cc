import type { Page } from '@playwright/test'
import { expect, openSetting, test } from './app.js'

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
