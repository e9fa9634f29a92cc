import type { Locator, Page } from '@playwright/test'
import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, onTop, openRoute, type Server, test } from './app.js'

const LONG = 'Donaudampfschifffahrtsgesellschaftskapitän'

async function openRecord(app: Page, server: Server, email: string): Promise<void> {
  const grant = await enter(server, email)
  const options = JSON.stringify({ type: 'channel', source: 'paper', relativeTypes: [1, 2] })
  await addRecord(server, grant, {
    user_items: [{ id: rowId(grant, 1), title: LONG, type: 1, created_at: 1, stime: 1 }],
    user_labels: [{ id: rowId(grant, 'c'), content: LONG, options, created_at: 1 }],
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
}

/** How far it reaches beyond the right edge of another element, or of the window. */
async function excess(element: Locator, within?: Locator): Promise<number> {
  const { x = 0, width = 0 } = (await element.boundingBox()) ?? {}
  const box = await within?.boundingBox()
  const edge = box ? box.x + box.width : (element.page().viewportSize()?.width ?? 0)
  return Math.max(0, Math.round(x + width - edge))
}

test('letters follow the window, so that everything stays in it', async ({ app, server }) => {
  await app.setViewportSize({ width: 768, height: 800 })
  await app.reload()
  await openRecord(app, server, 'window')
  const letters = () =>
    onTop(app, 'charts-mode')
      .getByText('月')
      .first()
      .evaluate((text) => Number.parseFloat(getComputedStyle(text).fontSize))
  await openRoute(app.getByTestId('tab-Person'), 'Charts')
  expect(await letters()).toBe(18)
  await app.setViewportSize({ width: 320, height: 700 })
  await expect.poll(letters).toBe(11)
  await app.setViewportSize({ width: 390, height: 700 })
  await expect.poll(letters).toBe(14)
  await app.getByTestId('header-back').last().click()

  await app.setViewportSize({ width: 320, height: 700 })
  await app.getByTestId('home-list-item').click()
  expect(await excess(app.getByTestId('item-more'))).toBe(0)
})

test('long names push nothing out of their rows', async ({ app, server }) => {
  await openRecord(app, server, 'names')
  const tab = app.getByTestId('tab-Person')
  await openRoute(tab, 'ChannelSearch', { channels: [] })
  const channel = app.getByRole('checkbox', { name: LONG })
  expect(await excess(channel.locator('> *').last())).toBe(0)

  await openRoute(tab, 'UserItemEdit', { itemType: 1 })
  await app.getByTestId('entry-author').click()
  await app.getByTestId('entry-name-0').fill(LONG)
  await app.keyboard.press('Enter')
  await app.keyboard.type(LONG.toUpperCase())
  await app.keyboard.press('Escape')
  const count = await app.getByTestId('entry-author').getByText('共 2 人').boundingBox()
  expect(count?.height).toBeLessThan(25)
})

test('a day and a ticket have room for their covers in a window that became narrow', async ({
  app,
  server,
}) => {
  const grant = await enter(server, 'covers')
  const film = rowId(grant, 1)
  const now = Date.now()
  const ticket_time = JSON.stringify({
    date: now,
    cinema: '河湾艺术中心',
    hall: '7号厅',
    price: '480',
  })
  const info = '{"row":"14","seat":"11"}'
  await addRecord(server, grant, {
    user_items: [{ id: film, title: '一一', type: 2, stime: now, etime: now, created_at: now }],
    tickets: [
      { id: rowId(grant, 2), user_item_id: film, type: 2, info, ticket_time, created_at: now },
    ],
  })
  await app.setViewportSize({ width: 1024, height: 768 })
  await app.reload()
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'covers')
  await app.setViewportSize({ width: 320, height: 700 })

  await app.getByTestId('tab-Calendar').click()
  const today = app.locator('[aria-current="date"]')
  expect(await excess(today.locator('img'), today)).toBe(0)

  await app.getByTestId('tab-Person').click()
  await app.getByTestId('person-tickets').click()
  const isCut = (text: HTMLElement) => text.scrollWidth > text.clientWidth
  for (const name of ['PRICE', 'HALL', 'ROW', 'SEAT']) {
    expect(await app.getByTestId('ticket').getByText(name).evaluate(isCut)).toBe(false)
  }
})
