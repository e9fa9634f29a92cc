import type { Browser, Page } from '@playwright/test'
import { signIn } from './accounts.js'
import { DEV_KEY, expect, holdUp, type Server, test } from './app.js'
import { FALSE_CAMERA, filmNothing, filmPicture, removeFilm } from './false-camera.js'

test.use({ launchOptions: FALSE_CAMERA, permissions: ['camera'] })
test.beforeEach(filmNothing)
test.afterAll(removeFilm)

/** The page of another device that wants to be signed in. */
async function waitingDevice(browser: Browser, server: Server): Promise<Page> {
  const page = await browser.newPage()
  await page.goto(`${server.address}/dev/qr-sign-in?key=${DEV_KEY}`)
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

/** Lets `cameras` see every camera that the page opens. */
async function watchCameras(app: Page): Promise<void> {
  await app.evaluate(() => {
    const tracks: MediaStreamTrack[] = []
    const open = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices)
    navigator.mediaDevices.getUserMedia = async (wanted) => {
      const stream = await open(wanted)
      tracks.push(...stream.getTracks())
      return stream
    }
    Object.assign(window, { tracks })
  })
}

/** How many cameras the page has opened, and how many of them it still holds. */
const cameras = (app: Page) =>
  app.evaluate(() => {
    const { tracks } = window as unknown as { tracks: MediaStreamTrack[] }
    return { opened: tracks.length, on: tracks.filter((t) => t.readyState === 'live').length }
  })

test('another device is signed in by its code', async ({ app, browser, server }) => {
  await openPerson(app, server, 'scan')
  const device = await waitingDevice(browser, server)
  await watchCameras(app)
  await app.getByTestId('person-scan').click()
  await expect.poll(() => cameras(app)).toEqual({ opened: 1, on: 1 })
  await app.getByTestId('qr-scan-cancel').click()
  await expect.poll(() => cameras(app)).toEqual({ opened: 1, on: 0 })

  await filmPicture(codeOn(device))
  await app.getByTestId('person-scan').click()
  await expect(app.getByTestId('qr-confirm-ip')).toHaveText('127.0.0.1')
  await expect(app.getByTestId('qr-confirm-device')).toContainText('Chrome')
  await expect.poll(() => cameras(app)).toEqual({ opened: 2, on: 0 })
  await expect(device.getByRole('status')).toContainText('Allow the sign-in')
  await app.getByTestId('qr-confirm-approve').click()
  await expect(app.getByTestId('alert')).toContainText('Web 端将自动登录')
  await app.getByTestId('alert-button-0').click()
  const name = await app.getByTestId('person-name').innerText()
  await expect(device.getByRole('status')).toHaveText(`Signed in as ${name}.`)
})

test('the sign-in of another device is refused', async ({ app, browser, server }) => {
  await openPerson(app, server, 'refuse')
  const device = await waitingDevice(browser, server)
  await filmPicture(codeOn(device))
  await app.getByTestId('person-scan').click()
  await app.getByTestId('qr-confirm-reject').click()
  await expect(app.getByTestId('qr-confirm')).toHaveCount(0)
  await expect(app.getByTestId('person-name')).toBeVisible()
  await expect(device.getByRole('status')).toContainText('refused')
})

test('a late answer does not call back who has gone on', async ({ app, browser, server }) => {
  await openPerson(app, server, 'late')
  await filmPicture(codeOn(await waitingDevice(browser, server)))
  const answer = await holdUp(app, '**/api/qrlogin/confirm')
  await app.getByTestId('person-scan').click()
  await app.getByTestId('qr-confirm-approve').click()
  await app.goBack()
  await app.getByTestId('person-settings').click()
  answer()
  await app.getByTestId('alert-button-0').click()
  await expect(app.getByTestId('alert')).toHaveCount(0)
  await expect(app.getByTestId('settings')).toBeVisible()
})

test('a code that fails raises one alert until it is shown again', async ({
  app,
  browser,
  server,
}) => {
  await openPerson(app, server, 'failing')
  const device = await waitingDevice(browser, server)
  await filmPicture(codeOn(device))
  let requests = 0
  await app.route('**/api/qrlogin/scan', (route) => {
    requests++
    return route.fulfill({ status: 410, json: { code: 410, msg: '二维码已过期' } })
  })
  const alert = app.getByTestId('alert')
  // However slow the machine reads its camera, the code is in view all the time.
  const start = Date.now()
  await app.clock.setFixedTime(start)
  await app.getByTestId('person-scan').click()
  await expect(alert).toContainText('二维码已过期')
  await app.getByTestId('alert-button-0').click()
  await expect(alert).toHaveCount(0)
  await app.waitForTimeout(1500)
  expect(requests).toBe(1)

  await app.clock.setFixedTime(start + 10_000)
  await expect(alert).toContainText('二维码已过期')
  expect(requests).toBe(2)
})

test.describe('without the camera', () => {
  // With any list the browser refuses what is not in it.
  test.use({ permissions: ['clipboard-read'] })

  test('a picture of the code will do', async ({ app, browser, server }) => {
    await openPerson(app, server, 'picture')
    const device = await waitingDevice(browser, server)
    await app.getByTestId('person-scan').click()
    await expect(app.getByTestId('qr-scan-card')).toContainText('需要相机权限')
    await app.getByTestId('qr-scan-permission').click()
    await expect(app.getByText('浏览器已禁止使用相机')).toBeVisible()

    const choose = async (buffer: Buffer) => {
      const chooser = app.waitForEvent('filechooser')
      await app.getByTestId('qr-scan-picture').click()
      await (await chooser).setFiles({ name: 'code.png', mimeType: 'image/png', buffer })
    }
    await choose(await device.getByRole('heading').screenshot())
    await expect(app.getByText('这张图片里没有登录二维码')).toBeVisible()
    await choose(await device.screenshot())
    await expect(app.getByTestId('qr-confirm-ip')).toHaveText('127.0.0.1')
  })
})
