import { expect, test } from './app.js'

test('the first screen comes quickly and with little script', async ({ page }) => {
  const session = await page.context().newCDPSession(page)
  await session.send('Network.enable')
  const scripts = new Set<string>()
  let bytes = 0
  session.on('Network.responseReceived', ({ requestId, type }) => {
    if (type === 'Script') scripts.add(requestId)
  })
  session.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    if (scripts.has(requestId)) bytes += encodedDataLength
  })
  const started = Date.now()
  await page.goto('/')
  await page.getByTestId('tab-bar').waitFor()
  expect(Date.now() - started).toBeLessThan(1500)
  expect(bytes).toBeGreaterThan(100_000)
  expect(bytes).toBeLessThan(700_000)
})

test('a link opens the calendar, before the start and after it', async ({ page, app }) => {
  const calendar = page.getByTestId('tab-Calendar')
  await expect(calendar).toHaveAttribute('aria-selected', 'false')
  await app.evaluate(() => {
    window.location.hash = '#nomra://calendar'
  })
  await expect(calendar).toHaveAttribute('aria-selected', 'true')

  const fresh = await page.context().newPage()
  await fresh.goto('/#NMWIDGET://calendar?from=widget')
  await expect(fresh.getByTestId('tab-Calendar')).toHaveAttribute('aria-selected', 'true')
})

for (const link of ['nomra://calendars', 'nomra://share?%7Bbroken', 'share://%E0%A4%A', 'x://y']) {
  test(`the malformed link ${link} changes nothing`, async ({ page }) => {
    await page.goto(`/#${link}`)
    await expect(page.getByTestId('tab-Home')).toHaveAttribute('aria-selected', 'true')
    await expect(page.getByTestId('screen-error')).toHaveCount(0)
  })
}

test('the looks follow the system at once', async ({ app }) => {
  const ground = () =>
    app.evaluate(() => getComputedStyle(document.documentElement).backgroundColor)
  expect(await ground()).toBe('rgb(255, 255, 255)')
  await app.emulateMedia({ colorScheme: 'dark' })
  await expect.poll(ground).toBe('rgb(18, 18, 18)')
})

test("the browser's back button goes back within the app", async ({ app }) => {
  await app.getByTestId('tab-Person').click()
  await expect(app.getByTestId('tab-Person')).toHaveAttribute('aria-selected', 'true')
  await app.goBack()
  await expect(app.getByTestId('tab-Home')).toHaveAttribute('aria-selected', 'true')
})
