import type { Locator, Page } from '@playwright/test'
import { expect, type Server } from './app.js'

/**
 * One of the stand-in's things to scan, on a page of its own. Some books have a bar code and then a
 * WeRead code.
 */
export async function showThing(
  app: Page,
  server: Server,
  name: string,
  nth = 0,
): Promise<Locator> {
  const page = await app.context().newPage()
  await page.goto(`${server.outside}/scan`)
  const picture = page.getByAltText(name, { exact: true }).nth(nth)
  await expect(picture).toHaveAttribute('src', /^data:image\/png/)
  return picture
}

/** Chooses the picture of a thing in the scanner. */
export async function chooseThing(app: Page, server: Server, name: string, nth = 0): Promise<void> {
  const picture = await showThing(app, server, name, nth)
  const data = (await picture.getAttribute('src')) ?? ''
  await picture.page().close()
  const chooser = app.waitForEvent('filechooser')
  await app.getByTestId('scanner-picture').click()
  const buffer = Buffer.from(data.slice(data.indexOf(',') + 1), 'base64')
  await (await chooser).setFiles({ name: 'thing.png', mimeType: 'image/png', buffer })
}
