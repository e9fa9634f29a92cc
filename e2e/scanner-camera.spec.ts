import { signIn } from './accounts.js'
import { expect, test } from './app.js'
import { FALSE_CAMERA, filmNothing, filmPicture, removeFilm } from './false-camera.js'
import { showThing } from './things-to-scan.js'

test.use({ launchOptions: FALSE_CAMERA, permissions: ['camera'], outside: 'stand-in' })
test.beforeEach(filmNothing)
test.afterAll(removeFilm)

test('the camera opens a book once while its code is in view, and photographs a ticket', async ({
  app,
  server,
}) => {
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'camera')
  await filmPicture(await showThing(app, server, '三体'))
  const start = Date.now()
  await app.clock.setFixedTime(start)
  await app.getByTestId('tab-search').click()
  // What reads the codes cannot be loaded yet: the camera waits for it.
  const reader = '**/code-thread*'
  await app.route(reader, (route) => route.abort())
  const unread = app.waitForEvent('console', (message) => message.text().includes('camera codes'))
  await app.getByTestId('search-scan').click()
  await unread
  await expect(app.getByTestId('camera-no-reader')).toBeVisible()
  await app.unroute(reader)
  const title = app.getByTestId('preview-title')
  await expect(title).toHaveText('三体')
  await expect(app.getByTestId('camera-no-reader')).toHaveCount(0)
  const closePreview = async () => {
    await app.getByTestId('preview-backdrop').click({ position: { x: 20, y: 20 } })
    await expect(title).toHaveCount(0)
  }
  await closePreview()
  await app.waitForTimeout(1500)
  await expect(title).toHaveCount(0)
  await app.clock.setFixedTime(start + 10_000)
  await expect(title).toHaveText('三体')
  await closePreview()

  await app.getByTestId('scanner').getByTestId('header-back').click()
  await filmPicture(await showThing(app, server, '流浪地球2'))
  await app.getByTestId('search-scan').click()
  await app.getByTestId('scanner-tab-ticket').click()
  await app.getByTestId('scanner-capture').click()
  await app.getByTestId('scanner-confirm').click()
  await expect(app.getByTestId('search-hit').first()).toContainText('流浪地球', { timeout: 60_000 })
})
