import type { Page } from '@playwright/test'
import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, openSetting, test } from './app.js'

const BEGUN = '2026-03-05T04:00:00.000Z'
async function openShelves(app: Page) {
  await openSetting(app, 'record-view')
  await app.getByTestId('book-view-spines').click()
  await expect(app.getByTestId('record-view-1')).toHaveAttribute('aria-checked', 'false')
  await app.getByTestId('record-view-setting-save').click()
  await expect(app.getByTestId('setting-about')).toBeVisible()
  await app.goBack()
  await app.getByTestId('tab-Home').click()
}

/** One for each ground: its colour and the text that reads on it. */
const COVERS = [
  { title: '三体', author: '["刘慈欣"]', ground: '#10203a', text: 'rgb(255, 255, 255)' },
  { title: 'Ulysses', author: '[]', ground: '#f4ecd8', text: 'rgb(0, 0, 0)' },
]

test('books stand on shelves, with a ribbon and text that reads on their covers', async ({
  app,
  server,
}) => {
  const grant = await enter(server, 'shelves')
  const round = { stime: BEGUN, total: 302, stepInfo: [{ step: 52, time: BEGUN }] }
  const books = COVERS.map(({ title, author }, i) => ({
    id: rowId(grant, i),
    title,
    author,
    type: 1,
    image: `https://img2.doubanio.com/${i}.jpg`,
    created_at: Date.parse(BEGUN),
    stime: Date.parse(BEGUN),
    time_info: JSON.stringify(i === 0 ? [round] : [{ stime: BEGUN }]),
  }))
  const broken = {
    ...books[1],
    id: rowId(grant, 2),
    title: '没有封面',
    image: 'https://img2.doubanio.com/2.jpg',
  }
  await addRecord(server, grant, { user_items: [...books, broken] })
  let asked = 0
  let sendCovers = () => {}
  const sent = new Promise<void>((resolve) => {
    sendCovers = resolve
  })
  await app.context().route('**/relay/image?*', async (route) => {
    asked += 1
    await sent
    const ground = COVERS[Number(/(\d)\.jpg/.exec(route.request().url())?.[1])]?.ground
    const body = `<svg xmlns="http://www.w3.org/2000/svg" width="40" height="60"><rect width="40" height="60" fill="${ground}"/></svg>`
    return ground
      ? route.fulfill({ contentType: 'image/svg+xml', body })
      : route.fulfill({ status: 502 })
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'shelves')
  await expect(app.getByTestId('loading-overlay')).toHaveCount(0)

  await openShelves(app)

  const spines = app.getByTestId('book-spine')
  await expect(spines).toHaveCount(3)
  const reading = app.getByRole('button', { name: '三体，刘慈欣，进度 52/302' })
  await expect(reading.getByTestId('book-spine-ribbon')).toHaveText('52')
  await expect(app.getByTestId('book-spine-ribbon')).toHaveCount(1)
  await expect(reading.getByText('三\n体')).toHaveCSS('color', 'rgb(0, 0, 0)')

  // Covers that come late are seen all the same.
  await app.getByTestId('tab-Person').click()
  await expect(reading).toBeHidden()
  await app.getByTestId('tab-Home').click()
  sendCovers()
  await expect(reading.getByText('三\n体')).toHaveCSS('color', COVERS[0].text)
  await expect(reading.locator('img')).toHaveCSS('opacity', '1')
  await expect(app.getByText('Ulysses')).toHaveCSS('color', COVERS[1].text)
  await expect(app.getByText('没\n有\n封\n面')).toHaveCSS('color', 'rgb(0, 0, 0)')
  expect(asked).toBeGreaterThan(0)

  // They stand on the board.
  const board = await app.getByTestId('book-spines-board').first().boundingBox()
  for (const spine of await spines.all()) {
    const { y = 0, height = 0 } = (await spine.boundingBox()) ?? {}
    expect(Math.abs(y + height - (board?.y ?? 0))).toBeLessThan(1)
  }

  await reading.click()
  await app.getByTestId('item-footer').waitFor()
  await app.goBack()
  await expect(reading).toBeVisible()
})

test('turned shelves show the books that were being looked at', async ({ app, server }) => {
  const grant = await enter(server, 'turned-shelves')
  await addRecord(server, grant, {
    user_items: Array.from({ length: 300 }, (_, i) => ({
      id: rowId(grant, i),
      title: `Book ${i}`,
      type: 1,
      created_at: Date.parse(BEGUN) - i,
    })),
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'turned-shelves')
  await openShelves(app)

  const book = app.getByRole('button', { name: 'Book 150', exact: true })
  await app.getByTestId('book-spine').first().hover()
  await expect(async () => {
    await app.mouse.wheel(0, 300)
    await expect(book).toBeInViewport({ ratio: 0.9, timeout: 200 })
  }).toPass({ intervals: [50] })
  await app.setViewportSize({ width: 820, height: 1180 })
  await expect(book).toBeInViewport()
  await app.setViewportSize({ width: 390, height: 844 })
  await expect(book).toBeInViewport()
})
