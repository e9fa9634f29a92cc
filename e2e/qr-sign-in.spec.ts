import type { BrowserContext, Page } from '@playwright/test'
import { signIn } from './accounts.js'
import { expect, type Server, test } from './app.js'
import { FALSE_CAMERA, filmNothing, filmPicture, removeFilm } from './false-camera.js'

test.use({ launchOptions: FALSE_CAMERA, permissions: ['camera'] })
test.beforeEach(filmNothing)
test.afterAll(removeFilm)

/** The page of another device that wants to be signed in. */
async function waitingDevice(context: BrowserContext, server: Server): Promise<Page> {
  const page = await context.newPage()
  await page.goto(`${server.address}/dev/qr-sign-in`)
  await expect(page.getByAltText('Sign-in code')).toBeVisible()
  return page
}

const codeOn = (device: Page) => device.getByAltText('Sign-in code')

/** The Person tab of somebody who is signed in. */
async function openPerson(app: Page, server: Server, email: string): Promise<void> {
  await app.getByTestId('tab-Person').click()
  // Signed out, the scanner's button leads to the sign-in.
  await app.getByTestId('person-scan').click()
  await signIn(app, server, email)
  await app.getByTestId('tab-Person').click()
}

/** Whether any camera of the page still runs. */
const cameraRuns = (app: Page) => app.evaluate(() => document.querySelector('video') !== null)

test('another device is signed in by its code, or refused', async ({ app, context, server }) => {
  await openPerson(app, server, 'scan@example.com')
  const device = await waitingDevice(context, server)
  await filmPicture(codeOn(device))

  await app.getByTestId('person-scan').click()
  await expect(app.getByTestId('qr-confirm')).toBeVisible()
  expect(await cameraRuns(app)).toBe(false)
  await expect(app.getByTestId('qr-confirm-ip')).toHaveText('127.0.0.1')
  await expect(app.getByTestId('qr-confirm-device')).toContainText('Chrome')
  await expect(device.getByRole('status')).toContainText('Allow the sign-in')
  await app.getByTestId('qr-confirm-approve').click()
  await expect(app.getByTestId('alert')).toContainText('Web 端将自动登录')
  await app.getByTestId('alert-button-0').click()
  const name = await app.getByTestId('person-name').innerText()
  await expect(device.getByRole('status')).toHaveText(`Signed in as ${name}.`)

  await device.getByRole('button', { name: 'New code' }).click()
  await expect(codeOn(device)).toBeVisible()
  await filmPicture(codeOn(device))
  await app.getByTestId('person-scan').click()
  await app.getByTestId('qr-confirm-reject').click()
  await expect(app.getByTestId('person-name')).toBeVisible()
  await expect(device.getByRole('status')).toContainText('refused')
})
