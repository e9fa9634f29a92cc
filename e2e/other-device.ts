import type { Page } from '@playwright/test'
import type { PushAnswer, PushRequest, SyncAnswer } from '../src/types/sync.js'
import { enter, post } from './accounts.js'
import { expect, type Server } from './app.js'

/** As when the user comes back to the app, which then asks for news. */
export const returnToApp = (app: Page): Promise<unknown> =>
  app.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))

/** Changes, deletes or adds rows of an account on another device, which has seen all of its record. */
export async function changeElsewhere(
  server: Server,
  email: string,
  updated: PushRequest['updated'],
  deleted: PushRequest['deleted'] = {},
  created: PushRequest['created'] = {},
): Promise<void> {
  const { access_token, properties } = await enter(server, email)
  const owner = properties.id
  // The app may be quicker with a change of its own; then a device gets that first and tries again.
  await expect(async () => {
    let since = 0
    let more = true
    while (more) {
      const request = { owner, since }
      const { data } = await post<{ data: SyncAnswer }>(server, 'sync', request, access_token)
      since = data.time
      more = data.more
    }
    const push = { owner, id: `elsewhere-${since}`, since, created, updated, deleted }
    expect((await post<PushAnswer>(server, 'push', push, access_token)).code).toBe(200)
  }).toPass({ timeout: 10_000 })
}
