/*
 * Follows one work that the search does not know from the form filled in by hand to the saved
 * record and its later edit. The steps build on each other: the draft must survive a reload and a
 * failed save, and it must be gone once the save succeeds. Covers are drawn in the page itself,
 * one colour each, and given to the app through the browser's file chooser.
 */
import type { Page } from '@playwright/test'
import { signIn } from './accounts.js'
import { expect, test } from './app.js'

test.use({ outside: 'stand-in' })

/** A picture of one colour, as a file of the photo library. */
async function picture(page: Page, colour: string) {
  const data = await page.evaluate(async (fill) => {
    const canvas = new OffscreenCanvas(200, 284)
    const context = canvas.getContext('2d')
    if (!context) throw new Error('no canvas')
    context.fillStyle = fill
    context.fillRect(0, 0, 200, 284)
    // The bytes travel from the page to the test as base64, because `evaluate` returns serialised
    // values.
    const bytes = new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer())
    return btoa(String.fromCharCode(...bytes))
  }, colour)
  return { name: `${colour}.png`, mimeType: 'image/png', buffer: Buffer.from(data, 'base64') }
}

async function choosePicture(app: Page, button: string, colour: string) {
  const file = await picture(app, colour)
  // The wait has to begin before the click, or the chooser could open before anybody listens for
  // it.
  const [chooser] = await Promise.all([
    app.waitForEvent('filechooser'),
    app.getByTestId(button).click(),
  ])
  await chooser.setFiles(file)
}

/**
 * The natural width is 0 until the picture has loaded, so polling for 200 waits for the file
 * itself and not just for its element.
 */
const widthOf = (element: HTMLElement | SVGElement) =>
  element instanceof HTMLImageElement ? element.naturalWidth : 0

async function closeSheet(app: Page) {
  await app.getByTestId('sheet-close').click()
  await expect(app.getByTestId('entry-sheet')).toHaveCount(0)
}

/** Through the search, which knows no such work. */
async function describeByHand(app: Page) {
  await app.getByTestId('tab-search').click()
  await app.getByTestId('search-input').fill('qqzzxx')
  await app.getByTestId('search-input').press('Enter')
  await app.getByTestId('search-by-hand').click()
}

test('a work is described by hand, comes into the record and is edited there', async ({
  app,
  server,
}) => {
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'by-hand')
  await describeByHand(app)

  await app.getByTestId('entry-title').click()
  // Only the first field is clicked; Enter has to lead on to the next one, which is how `48`
  // reaches the page count.
  for (const text of ['外婆的菜谱', '手抄本', '48']) {
    await app.keyboard.type(text)
    await app.keyboard.press('Enter')
  }
  await app.getByTestId('entry-author').click()
  await app.getByTestId('entry-name-0').fill('外婆')
  await app.keyboard.press('Enter')
  // The mark `、` separates names, so this field adds two to the first one and the form counts 3.
  await app.keyboard.type('妈妈、小姨')
  await closeSheet(app)
  await expect(app.getByTestId('entry-author')).toContainText('共 3 人')
  await app.getByTestId('entry-pubdate').click()
  await app.getByTestId('wheel-year').press('ArrowUp')
  await closeSheet(app)
  const lastYear = String(new Date().getFullYear() - 1)
  await expect(app.getByTestId('entry-pubdate')).toContainText(lastYear)

  await app.getByTestId('entry-cover').click()
  await choosePicture(app, 'entry-cover-choose', 'red')
  await expect(app.getByTestId('entry-cover')).toHaveText('换封面')

  // What was typed and picked outlives a crash.
  await app.reload()
  await describeByHand(app)
  await expect(app.getByTestId('entry-title')).toHaveValue('外婆的菜谱')
  await expect(app.getByTestId('entry-page')).toHaveValue('48')
  await expect(app.getByTestId('entry-pubdate')).toContainText(lastYear)
  await expect(app.getByTestId('entry-cover')).toHaveText('换封面')
  await expect.poll(() => app.getByTestId('entry-cover').locator('img').evaluate(widthOf)).toBe(200)
  // With the upload cut off, saving must fail visibly and keep the form as it was, ready for the
  // second try.
  await app.route('**/api/oss/**', (route) => route.abort())
  await app.getByTestId('entry-save').click()
  await expect(app.getByText('保存失败，请重试')).toBeVisible()
  await expect(app.getByTestId('entry-title')).toHaveValue('外婆的菜谱')
  await app.unroute('**/api/oss/**')
  // The second click must not save the work again. Playwright refuses to click when a locator
  // matches two elements, so the click on `home-list-item` further down would fail if there were
  // two records.
  await app.getByTestId('entry-save').dblclick()
  await app.getByTestId('record-confirm').click()
  await expect(app.getByText('添加成功')).toBeVisible()

  await expect(app.getByTestId('search-notice')).toHaveCount(0)
  await app.getByTestId('search-by-hand').click()
  // A saved work leaves no draft behind, so the form opens empty.
  await expect(app.getByTestId('entry-title')).toHaveValue('')
  await app.getByTestId('header-back').last().click()
  await app.getByTestId('header-back').last().click()
  await app.getByTestId('home-list-item').click()
  await app.getByTestId('item-page-detail').click()
  await app.getByTestId('detail-edit').click()

  await app.getByTestId('entry-title').fill('外婆和妈妈的菜谱')
  await app.getByTestId('entry-cover').click()
  await app.getByTestId('entry-cover-choose').click()
  await choosePicture(app, 'cover-library', 'blue')
  await expect(app.getByRole('radio', { checked: true })).toHaveCount(1)
  await app.getByTestId('cover-apply').click()
  // Leaving with unsaved changes brings up a question, and choosing to go on editing must keep the
  // new title for the save.
  await app.getByTestId('header-back').last().click()
  await app.getByText('继续编辑').click()
  await app.getByTestId('entry-save').click()
  await expect(app.getByText('保存成功')).toBeVisible()
  await expect(app.getByTestId('item-detail')).toContainText('外婆和妈妈的菜谱')
})
