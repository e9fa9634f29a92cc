import type { Page } from '@playwright/test'
import { ACCOUNTS, storedIn } from '../outside/drive/accounts.js'
import { expect, type Server } from './app.js'

/** Lets the app into one of the drives of the stand-in, from the Person tab. */
export async function letIntoDrive(app: Page, account = '小满的云盘'): Promise<void> {
  await app.getByTestId('tab-Person').click()
  await app.getByTestId('person-drive').click()
  await app.getByTestId('alert').getByRole('button', { name: account }).click()
  await expect(app.getByTestId('person-drive')).toContainText(account)
}

/** Opens an entry of the folder on the screen, also one that the list has yet to show. */
export async function openEntry(app: Page, name: string): Promise<void> {
  const list = app.getByTestId('drive-list').last()
  const entry = list.getByTestId('drive-entry').filter({ hasText: name }).first()
  await entry.click()
}

/** A file or folder of the stand-in's drive. */
export function entryOf(name: string) {
  const entries = ACCOUNTS.flatMap(({ resource }) => (resource ? storedIn(resource) : []))
  const found = entries.find(({ entry }) => entry.name === name)
  if (!found) throw new Error(`the drive has no ${name}`)
  return found.entry
}

export const video = (app: Page) => app.getByTestId('player').locator('video')

/** The second at which the film on the screen stands. */
export const place = (app: Page): Promise<number> =>
  video(app).evaluate((film: HTMLVideoElement) => film.currentTime)

/** How far the videos were seen, as the app has told the drive. */
export async function seenPlaces(server: Server): Promise<{ name: string; cursor: string }[]> {
  return (await fetch(`${server.outside}/places`)).json()
}
