import type { Page } from '@playwright/test'
import { signIn } from './accounts.js'
import { expect, openSetting, type Server, test } from './app.js'

test.use({ outside: 'stand-in' })

const count = async (app: Page): Promise<number[]> => {
  await expect(app.getByTestId('import-result')).toBeVisible({ timeout: 60_000 })
  const text = await app.getByTestId('import-result').innerText()
  return (text.match(/\d+/g) ?? []).map(Number)
}

async function openPage(app: Page, server: Server, email: string) {
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await openSetting(app, 'import')
  await app.getByTestId('deliver-letterboxd').click()
}

async function chooseArchive(app: Page, server: Server, query = '') {
  const archive = await fetch(`${server.outside}/letterboxd.zip${query}`)
  const buffer = Buffer.from(await archive.arrayBuffer())
  const choosing = app.waitForEvent('filechooser')
  await app.getByTestId('letterboxd-archive').click()
  const name = 'letterboxd-nomra.zip'
  await (await choosing).setFiles({ name, mimeType: 'application/zip', buffer })
}

test('films come by name, then from the archive, and the next day only what is new', async ({
  app,
  server,
}) => {
  await openPage(app, server, 'letterboxd@example.com')
  await app.screenshot({ path: '/tmp/lb/1.png' })
  await app.getByTestId('letterboxd-name').fill('https://letterboxd.com/nomra/films/')
  await app.getByTestId('letterboxd-name-sync').click()
  await app.waitForTimeout(300)
  await app.screenshot({ path: '/tmp/lb/2.png' })
  console.log(await count(app), await app.getByTestId('import-progress').innerText())
  await app.screenshot({ path: '/tmp/lb/3.png' })
  await chooseArchive(app, server)
  await app.waitForTimeout(500)
  await app.screenshot({ path: '/tmp/lb/4.png' })
  console.log(await count(app), await app.getByTestId('import-progress').innerText())
  await chooseArchive(app, server)
  await app.waitForTimeout(500)
  console.log(await count(app), await app.getByTestId('import-progress').innerText())
  await fetch(`${server.outside}/day`, { method: 'POST' })
  await app.getByTestId('letterboxd-name-sync').click()
  await app.waitForTimeout(500)
  console.log(await count(app), await app.getByTestId('import-progress').innerText())
  await app.goBack()
  await app.waitForTimeout(600)
  await app.screenshot({ path: '/tmp/lb/5.png' })
  await app.goBack()
  await app.goBack()
  await app.getByTestId('tab-Home').click()
  await app.waitForTimeout(1500)
  await app.screenshot({ path: '/tmp/lb/6.png' })
})
