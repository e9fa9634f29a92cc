import type { Page } from '@playwright/test'
import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, openSetting, test } from './app.js'

const setting = (app: Page) => app.getByTestId('widget-setting')

/** A photo in one colour, twice as high as it is wide. */
const photo = (app: Page, color: string) =>
  app.evaluate(async (fill) => {
    const canvas = new OffscreenCanvas(600, 1200)
    const context = canvas.getContext('2d')
    if (context) Object.assign(context, { fillStyle: fill }).fillRect(0, 0, 600, 1200)
    const file = await canvas.convertToBlob({ type: 'image/png' })
    return [...new Uint8Array(await file.arrayBuffer())]
  }, color)

async function pickPicture(app: Page, row: string, color: string) {
  const buffer = Buffer.from(await photo(app, color))
  const [chooser] = await Promise.all([
    app.waitForEvent('filechooser'),
    app.getByTestId(row).click(),
  ])
  await chooser.setFiles({ name: 'photo.png', mimeType: 'image/png', buffer })
  await app.getByTestId('crop-confirm').click()
  await expect(app.getByTestId('widget-bg-image')).toHaveAttribute('aria-checked', 'true')
}

async function leave(app: Page) {
  await setting(app).getByTestId('header-back').click()
  await app.getByTestId('settings').getByTestId('header-back').click()
}

/** What a panel draws: its picture's size and first pixel, and the outline and colour of the first day. */
const drawn = (app: Page, panel: string) =>
  app.getByTestId(panel).evaluate(async (view) => {
    const image = view.querySelector('img')
    const context = new OffscreenCanvas(1, 1).getContext('2d')
    if (image) {
      await image.decode()
      context?.drawImage(image, 0, 0)
    }
    const [red = 0, green = 0, blue = 0] = context?.getImageData(0, 0, 1, 1).data ?? []
    const first = view.querySelector('path')
    return {
      picture: image && `${image.naturalWidth} x ${image.naturalHeight}`,
      color: blue > 200 && red + green < 100 ? 'blue' : '',
      // A circle has no straight sides.
      round: /h0a/.test(first?.getAttribute('d') ?? ''),
      day: first?.getAttribute('fill'),
    }
  })

test('a chosen look is previewed, saved and kept', async ({ app, server }) => {
  const grant = await enter(server, 'look')
  const time = new Date(new Date().getFullYear(), 0, 1, 0, 1).getTime()
  const work = { title: '红楼梦', type: 1, created_at: time, stime: time, etime: time }
  await addRecord(server, grant, { user_items: [{ ...work, id: rowId(grant, 'novel') }] })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'look')

  await openSetting(app, 'widget')
  const usual = { picture: null, color: '', round: true, day: 'rgb(197, 238, 51)' }
  await expect.poll(() => drawn(app, 'widget-year-preview')).toEqual(usual)
  await pickPicture(app, 'widget-bg-image', '#00f')
  await app.getByTestId('widget-theme-custom').click()
  await app.getByTestId('color-hex').fill('nothing')
  await app.getByTestId('widget-colors-confirm').click()
  await expect(app.getByTestId('widget-colors').getByRole('alert')).toBeVisible()
  await app.getByTestId('color-hex').fill('0af')
  await app.getByTestId('widget-colors-confirm').click()
  await app.getByTestId('widget-shape-square').click()
  const chosen = { color: 'blue', round: false, day: 'rgb(0, 170, 255)' }
  await expect.poll(() => drawn(app, 'widget-year-preview')).toMatchObject(chosen)
  await app.getByTestId('widget-setting-save').click()
  await leave(app)

  const kept = { ...chosen, picture: '1140 x 435' }
  await expect.poll(() => drawn(app, 'year')).toEqual(kept)
  await app.reload()
  await app.getByTestId('tab-Person').click()
  await expect.poll(() => drawn(app, 'year')).toEqual(kept)
})

test('a look that was not saved is gone', async ({ app }) => {
  await openSetting(app, 'widget')
  const usual = await drawn(app, 'widget-year-preview')
  await app.getByTestId('widget-shape-square').click()
  await expect.poll(() => drawn(app, 'widget-year-preview')).not.toEqual(usual)
  await leave(app)
  await expect.poll(() => drawn(app, 'year')).toEqual(usual)
  await openSetting(app, 'widget')
  await expect(app.getByTestId('widget-shape-default')).toHaveAttribute('aria-checked', 'true')
})

test('a background has two or three colours', async ({ app }) => {
  await openSetting(app, 'widget')
  await app.getByTestId('widget-bg-custom').click()
  await app.getByTestId('widget-color-3').click()
  await app.getByTestId('widget-color-3-remove').dblclick()
  await expect(app.getByTestId('widget-color-2')).toHaveAttribute('aria-checked', 'true')
  await app.getByTestId('color-hex').fill('#ffffff')
  // Until then a tap on its place counts as the second one on the cross.
  await app.waitForTimeout(300)
  await app.getByTestId('widget-color-3').click()
  await expect(app.getByTestId('color-hex')).toHaveValue('#FFFFFF')
  await app.getByTestId('widget-color-3-remove').click()
  await app.getByTestId('widget-colors-confirm').click()
  const stops = app
    .getByTestId('widget-year-preview')
    .locator('linearGradient')
    .first()
    .locator('stop')
  await expect(stops).toHaveCount(2)
  await expect(stops.last()).toHaveAttribute('stop-color', 'rgb(255, 255, 255)')

  // Another choice keeps the own colours at hand; cancelling leaves them alone.
  await app.getByTestId('widget-bg-default').click()
  await app.getByTestId('widget-bg-custom').click()
  await expect(app.getByTestId('widget-colors')).toHaveCount(0)
  await app.getByTestId('widget-bg-custom').click()
  await app.getByTestId('color-hex').fill('#000000')
  await app.getByTestId('widget-colors-cancel').click()
  await expect(stops.first()).toHaveAttribute('stop-color', 'rgb(16, 32, 48)')

  // On a light one the month has dark texts, as on the home screen.
  await app.getByTestId('widget-bg-custom').click()
  await app.getByTestId('color-hex').fill('#ffffff')
  await app.getByTestId('widget-colors-confirm').click()
  await app.getByTestId('widget-preview-monthly').click()
  await expect(app.getByText('0天', { exact: true })).toHaveCSS('color', 'rgba(0, 0, 0, 0.65)')
})
