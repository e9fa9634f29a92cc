import type { Page } from '@playwright/test'
import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, openRoute, openSetting, type Server, test } from './app.js'
import { savePicture } from './saved-picture.js'

const PICTURE = 'https://pictures.example/tall'
const TALL = '<svg xmlns="http://www.w3.org/2000/svg" width="100" height="400"/>'
const PARAGRAPHS = Array.from({ length: 40 }, (_, index) => `第 ${index + 1} 段`)

/** A note of that user about a work with four and a half stars. */
async function addNote(server: Server, email: string, title = '三体', paragraphs = PARAGRAPHS) {
  const grant = await enter(server, email)
  const id = rowId(grant, 'n')
  const work = { id: rowId(grant, 'w'), title, type: 1, thumb: 45, created_at: 1 }
  const html = `<img src="${PICTURE}">${paragraphs.map((text) => `<p>${text}</p>`).join('')}`
  const note = {
    id,
    user_item_id: work.id,
    content: paragraphs.join('\n'),
    content_json: JSON.stringify(html),
    created_at: 2,
  }
  await addRecord(server, grant, { user_items: [work], feeds: [note] })
  return { id, nickname: grant.properties.nickname }
}

async function share(app: Page, id: string) {
  await openRoute(app.getByTestId('tab-Person'), 'Feed', { feed: { id } })
  await app.getByTestId('note-page-share').click()
  return app.getByTestId('share-card')
}

test('the picture of a note waits for all of it', async ({ app, server }) => {
  const { id, nickname } = await addNote(server, 'lin')
  await app.route(PICTURE, async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1000))
    const headers = { 'Access-Control-Allow-Origin': '*' }
    await route.fulfill({ contentType: 'image/svg+xml', body: TALL, headers })
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'lin')

  const card = await share(app, id)
  const saved = await savePicture(app)
  await expect(card.locator('img')).toHaveCount(1)
  await expect(card).toContainText('第 40 段')
  await expect(card).toContainText(nickname)
  const { width = 0, height = 0 } = (await card.boundingBox()) ?? {}
  expect(height).toBeGreaterThan(4 * 0.8 * width)
  expect(saved.height / saved.width).toBeCloseTo(height / width, 1)
})

test('the words of others bear their own names and stars, without pictures', async ({
  app,
  server,
}) => {
  const { id, nickname } = await addNote(server, 'wu')
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'reader')
  const card = await share(app, id)
  for (const template of ['archive', 'poster', 'quote']) {
    await app.getByTestId(`template-${template}`).click()
    await expect(card.getByTestId(`note-card-${template}`)).toContainText('第 1 段')
    await expect(card).toContainText(nickname)
    await expect(card).toContainText('4.5')
    await expect(card.locator('img')).toHaveCount(0)
  }
})

test('a quotation fills its picture also in the dark, with the stars beside a long word', async ({
  app,
  server,
}) => {
  const email = 'dark'
  const { id } = await addNote(server, email, 'Donaudampfschifffahrt'.repeat(3), ['短'])
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await openSetting(app, 'system')
  await app.getByTestId('appearance').click()
  await app.getByTestId('action-sheet-option-1').click()
  await app.getByTestId('system-setting-save').click()
  for (const screen of ['system-setting', 'settings']) {
    await app.getByTestId(screen).getByTestId('header-back').click()
  }
  const card = await share(app, id)
  await app.getByTestId('template-quote').click()
  const { x = 0, width = 0 } = (await card.boundingBox()) ?? {}
  const stars = await card.getByText('4.5').boundingBox()
  expect((stars?.x ?? Infinity) + (stars?.width ?? 0)).toBeLessThan(x + width)
  expect((await savePicture(app)).foot).toBe('251,250,246')
})

test('who wants to save more than a picture holds is told so', async ({ app, server }) => {
  const email = 'endless'
  const { id } = await addNote(server, email, '长', Array<string>(4000).fill('长'))
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await share(app, id)
  await app.getByTestId('share-export').click()
  await app.getByTestId('share-onSave').click()
  await expect(app.getByText('内容太长，放不进一张图片，请减少内容')).toBeVisible()
})
