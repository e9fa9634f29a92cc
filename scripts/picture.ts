/** Makes the README's picture: four screens with a record of works that do not exist. */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, relative } from 'node:path'
import { createCanvas, loadImage } from '@napi-rs/canvas'
import { chromium, devices, type Page } from '@playwright/test'
import { addRecord, enter, signIn } from '../e2e/accounts.js'
import { DEV_KEY, goBack, openSetting } from '../e2e/app.js'
import { buildApp } from '../server/app-bundle.js'
import { createServer } from '../server/server.js'
import type { Feature } from '../server/site.js'
import { findChromium } from './chromium.js'
import { drawCover } from './picture/covers.js'
import { recordOf, TODAY } from './picture/record.js'
import { works } from './picture/works.js'

const OUTPUT = join(import.meta.dirname, '../docs/screens.webp')
const QUALITY = 82
const EMAIL = 'robin@example.com'

const SCREEN = { width: 360, height: 740 }
const SCALE = 2
const GAP = 26 * SCALE
const CORNER = 26 * SCALE

const covers: Feature = (server) => {
  server.get<{ Params: { place: string } }>('/covers/:place', async ({ params }, reply) => {
    const work = works[Number(params.place)]
    return work ? reply.type('image/svg+xml').send(drawCover(work)) : reply.callNotFound()
  })
}

/** Chooses in the system's settings and comes back from them. */
async function setSystem(app: Page, row: string, option: number): Promise<void> {
  await openSetting(app, 'system')
  await app.getByTestId(row).click()
  await app.getByTestId(`action-sheet-option-${option}`).click()
  await app.getByTestId('system-setting-save').click()
  await app.getByTestId('system-setting').getByTestId('header-back').click()
  await goBack(app)
}

async function take(app: Page): Promise<Buffer> {
  await app.waitForLoadState('networkidle')
  // Covers and screens fade in.
  await app.waitForTimeout(2_000)
  return app.screenshot()
}

async function takeScreens(app: Page): Promise<Buffer[]> {
  await openSetting(app, 'record-view')
  await app.getByTestId('record-view-2').click()
  await app.getByTestId('record-view-setting-save').click()
  await goBack(app)
  await app.getByTestId('tab-Home').click()
  const home = await take(app)
  await app.getByTestId('tab-Calendar').click()
  const calendar = await take(app)

  await setSystem(app, 'appearance', 1)
  await app.getByTestId('person-charts').click()
  await app.getByTestId('charts-mode').click()
  const charts = await take(app)
  await goBack(app)
  await app.getByTestId('tab-Home').click()
  await app.getByRole('button', { name: 'A House for Moths' }).click()
  return [home, await take(app), calendar, charts]
}

/** Side by side on no ground, with a fine line around each: they stand on light pages and on dark ones. */
async function sideBySide(screens: readonly Buffer[]): Promise<Buffer> {
  const [width, height] = [SCREEN.width * SCALE, SCREEN.height * SCALE]
  const canvas = createCanvas(screens.length * (width + GAP) - GAP, height)
  const context = canvas.getContext('2d')
  for (const [place, screen] of screens.entries()) {
    context.save()
    context.beginPath()
    context.roundRect(place * (width + GAP), 0, width, height, CORNER)
    context.clip()
    context.drawImage(await loadImage(screen), place * (width + GAP), 0)
    context.strokeStyle = '#8a8a8a'
    context.lineWidth = 2 * SCALE
    context.stroke()
    context.restore()
  }
  return canvas.encode('webp', QUALITY)
}

const build = await buildApp()
const folder = mkdtempSync(join(tmpdir(), 'nomra-picture-'))
const server = await createServer({
  folder,
  builds: [build],
  devKey: DEV_KEY,
  print: () => {},
  more: covers,
})
const browser = await chromium.launch({ executablePath: findChromium() })
try {
  const address = await server.listen({ port: 0, host: '127.0.0.1' })
  const site = { address, stop: () => server.close() }
  const grant = await enter(site, EMAIL)
  await addRecord(site, grant, recordOf(grant, `${address}/covers`))
  const app = await browser.newPage({
    ...devices['Pixel 7'],
    viewport: SCREEN,
    deviceScaleFactor: SCALE,
    timezoneId: 'UTC',
  })
  await app.clock.install({ time: TODAY })
  await app.goto(address)
  await app.getByTestId('policy-agree').click()
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, site, EMAIL)
  await setSystem(app, 'language', 2)
  const picture = await sideBySide(await takeScreens(app))
  writeFileSync(OUTPUT, picture)
  console.log(`${relative('', OUTPUT)}: ${Math.round(picture.length / 1024)} KB`)
} finally {
  await browser.close()
  await server.close()
  rmSync(folder, { recursive: true, force: true })
}
