/*
 * Checks the pictures that the app makes for sharing: the card of one work, the wall of many and
 * the calendar. The tests start from the same three records of today and reach their card by taps,
 * then measure it in the page by its box, its computed styles or its fonts.
 */
import type { Page } from '@playwright/test'
import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, openSetting, type Server, test } from './app.js'
import { savePicture } from './saved-picture.js'

/**
 * An image of 2 by 3 within the address itself, so covers load without a network. The markup has
 * to be encoded, as its quotes and angle brackets don't belong in a URL.
 */
const COVER = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="2" height="3"/>')}`

/** Three works of today, the second one without a cover. */
async function openRecord(app: Page, server: Server, email: string): Promise<void> {
  const grant = await enter(server, email)
  const now = Date.now()
  // The times of the three are equal except for created_at, which falls by a millisecond from one
  // to the next.
  await addRecord(server, grant, {
    user_items: ['活着', '边城', '围城'].map((title, i) => ({
      id: rowId(grant, i),
      title,
      type: 1,
      image: i === 1 ? '' : COVER,
      channel: 'kindle',
      stime: now,
      etime: now,
      created_at: now - i,
    })),
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
}

test('a card keeps its picture in a window that gets narrow, and stands in the middle', async ({
  app,
  server,
}) => {
  await app.setViewportSize({ width: 768, height: 800 })
  await app.reload()
  await openRecord(app, server, 'narrow')
  await app.getByTestId('home-list-item').first().click()
  await app.getByTestId('item-share').click()
  const card = app.getByTestId('share-card')
  // Measured while the window is wide. The saved picture must have three times this width even
  // after the window has shrunk; a missing box gives 0 and fails there.
  const { width = 0 } = (await card.boundingBox()) ?? {}
  await app.setViewportSize({ width: 390, height: 800 })
  // Left and right margin within the 390 pixels: a box at 14 with a width of 362 leaves 390 - 14 -
  // 362 = 14. Rounding absorbs fractions of a pixel.
  const margins = async () => {
    const box = await card.boundingBox()
    return box && [box.x, 390 - box.x - box.width].map(Math.round)
  }
  await expect.poll(margins).toEqual([14, 14])

  expect((await savePicture(app)).width).toBe(3 * width)
})

test('a work without a cover leaves no hole in the wall', async ({ app, server }) => {
  await openRecord(app, server, 'wall')
  await app.getByTestId('person-item').click()
  await app.getByTestId('person-items-share').click()
  // Starts from the box around the first cover and looks at all its siblings, so a place that
  // holds no image is found, too. Each must be as large as that first box and have a ground that
  // isn't transparent. Before any image is there the result is an empty list, and the poll goes
  // on.
  const filled = () =>
    app.getByTestId('share-card').evaluate((card) => {
      const size = ({ clientWidth, clientHeight }: Element) => `${clientWidth} ${clientHeight}`
      const boxes = [...card.querySelectorAll('img')].map((cover) => cover.parentElement ?? card)
      const places = [...(boxes[0]?.parentElement?.children ?? [])]
      return places.map(
        (place) =>
          size(place) === size(boxes[0] ?? card) &&
          getComputedStyle(place).backgroundColor !== 'rgba(0, 0, 0, 0)',
      )
    })
  await expect.poll(filled).toEqual([true, true])
})

test("only what the user has named is in the user's font on the calendar's cards", async ({
  app,
  server,
}) => {
  await openRecord(app, server, 'faces')
  await openSetting(app, 'system')
  await app.getByTestId('font-family').click()
  await app.getByTestId('font-name').fill('monospace')
  await app.getByTestId('font-apply').click()
  await expect(app.getByTestId('font-typed')).toHaveAttribute('aria-checked', 'true')
  for (const screen of ['font-setting', 'system-setting', 'settings']) {
    await app.getByTestId(screen).getByTestId('header-back').click()
  }
  await app.getByTestId('tab-Calendar').click()
  await app.getByTestId('calendar-more').click()
  await app.getByTestId('calendar-share').click()
  const card = app.getByTestId('share-card')
  // Collects the texts of the innermost divs whose font list begins with the chosen one. The set
  // drops titles that appear more than once, and the sort makes the order independent of the
  // layout.
  const inUsersFont = () =>
    card.evaluate((view) => {
      const texts = [...view.querySelectorAll('div')].filter(
        (element) =>
          element.childElementCount === 0 &&
          element.textContent &&
          getComputedStyle(element).fontFamily.startsWith('monospace'),
      )
      return [...new Set(texts.map(({ textContent }) => textContent))].sort()
    })
  // In the order of sort(), which goes by character code: Latin letters first, then 围, 活 and 边.
  const named = ['Kindle', '围城', '活着', '边城']
  // The fonts are read once, without a retry, so the card has to be filled by then; the same goes
  // for each template below.
  await expect(card).toContainText('围城')
  expect(await inUsersFont()).toEqual(named)
  await app.getByTestId('share-settings').click()
  await app.getByTestId('share_calendar_view-week').click()
  for (const template of ['memory', 'cartoon']) {
    await app.getByTestId(`template-${template}`).click()
    await expect(card).toContainText('围城')
    expect(await inUsersFont()).toEqual(named)
  }
})
