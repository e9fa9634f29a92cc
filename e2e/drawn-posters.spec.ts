import type { Page } from '@playwright/test'
import { addRecord, endSignIn, enter, rowId, signIn } from './accounts.js'
import { expect, goBack, openRoute, type Server, stopClock, test } from './app.js'
import { fillDevice } from './full-device.js'

test.use({ outside: 'stand-in' })

const LIST = {
  id: 'summer',
  title: '夏天的书',
  list: { id: 'summer', title: '夏天的书', description: '', cover: '' },
  items: Array.from({ length: 15 }, (_, n) => ({
    id: String(n),
    did: '',
    origin: '',
    image: '',
    title: `第 ${n} 本`,
    info: {},
  })),
  memberCount: 1,
}

/** The shared list as a card that a service draws. */
async function openPosters(app: Page): Promise<void> {
  // Nothing is fetched for the list: the whole item travels with the route, so the card can be
  // opened again in the same way after a reload.
  await openRoute(app.getByTestId('tab-Home'), 'Share', { type: 'shared-list', item: LIST })
  await app.getByTestId('template-ai').click()
}

async function begin(app: Page, server: Server, name: string): Promise<void> {
  await enter(server, name)
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, name)
  await openPosters(app)
}

/**
 * The last button of the question is the one that agrees.
 */
const confirm = (app: Page) => app.getByTestId('alert').getByRole('button').last().click()

/**
 * Expects the key form to be open already and returns once it has closed, so the next click cannot
 * land on the form.
 */
async function saveKey(app: Page, key: string): Promise<void> {
  await app.getByTestId('ai-key').last().fill(key)
  await app.getByTestId('ai-models-save').click()
  await expect(app.getByTestId('ai-models')).toHaveCount(0)
}

const outside = (server: Server, path: string, init?: RequestInit) =>
  fetch(`${server.outside}${path}`, init)

/**
 * The mood goes into the address as it is, so 'slow&seconds=2' also sets a second parameter, the
 * length of the wait.
 */
const feel = (server: Server, mood: string) =>
  outside(server, `/mood?site=image-service&mood=${mood}`, { method: 'POST' })

/**
 * Both counts sit together under the answer's own field asked, hence the same name twice on the
 * way to the number.
 */
const drawings = async (server: Server): Promise<{ asked: number; hungUp: number }> =>
  (await (await outside(server, '/')).json()).asked

const generate = (app: Page) => app.getByTestId('ai-generate')

test('a poster is drawn once, found again after a restart, saved and deleted', async ({
  app,
  server,
}) => {
  // Two seconds are enough to see the percentage before the picture takes its place.
  await feel(server, 'slow&seconds=2')
  await begin(app, server, 'drawn')
  await generate(app).click()
  await app.getByTestId('alert').waitFor()
  // Escape closes the question without agreeing, so the next click on generate has to ask it
  // again.
  await app.keyboard.press('Escape')
  await expect(app.getByTestId('alert')).toHaveCount(0)
  await generate(app).click()
  await confirm(app)
  await saveKey(app, 'sk-any')

  // Counted just before the double click: the two clicks together may add one drawing, not two.
  const { asked } = await drawings(server)
  await generate(app).dblclick()
  await expect(app.getByTestId('ai-percent')).toBeVisible()
  await expect(app.getByTestId('ai-preview').locator('img')).toBeVisible()
  expect((await drawings(server)).asked).toBe(asked + 1)
  // The card behind all this is higher than the page.
  await expect(app.getByTestId('share').getByTestId('header-title')).toBeInViewport()

  // After the reload the poster can only come from what the app has kept. The button offers to
  // draw again, which shows that it was found.
  await app.reload()
  await openPosters(app)
  await expect(generate(app)).toHaveText('重新生成')
  await app.getByTestId('ai-poster').click()
  await app.getByTestId('ai-share').click()
  // The wait for the download starts before the click, as the event could otherwise pass
  // unnoticed.
  const download = app.waitForEvent('download')
  await app.getByTestId('share-onSave').click()
  expect((await download).suggestedFilename()).toBe('夏天的书.jpg')

  await app.getByTestId('ai-poster').click()
  await app.getByTestId('ai-delete').click()
  await app.getByTestId('ai-delete-confirm').click()
  await expect(app.getByTestId('ai-empty')).toBeVisible()
  // It says so when it has been written.
  await expect(app.getByText('删除成功')).toBeVisible()
  // A second reload shows that the poster was deleted from the storage too, not just from the
  // screen.
  await app.reload()
  await openPosters(app)
  await expect(app.getByTestId('ai-empty')).toBeVisible()
})

test('a key is out of sight once the sign-in has ended, there again for its user, and goes when it is emptied', async ({
  app,
  server,
}) => {
  await begin(app, server, 'ended')
  await app.getByTestId('ai-config').click()
  const key = app.getByTestId('ai-key').last()
  await key.fill('sk-any')
  // The sign-in ends while the form is open with an unsaved key. The form must vanish, yet hold
  // the same text when the same user is back.
  await endSignIn(app)
  await expect(app.getByTestId('ai-models')).toBeHidden()
  await signIn(app, server, 'ended')
  await expect(key).toHaveValue('sk-any')
  await app.getByTestId('ai-models-save').click()
  await expect(app.getByTestId('ai-models')).toHaveCount(0)
  // Opening the form anew shows that the key was really saved and did not merely stay in the
  // field.
  await app.getByTestId('ai-config').click()
  await expect(key).toHaveValue('sk-any')
  // Emptying a kept key is a change that can be saved, and the form closes. With no key kept,
  // saving the empty field leaves the form open.
  await saveKey(app, '')
  await app.getByTestId('ai-config').click()
  await expect(key).toHaveValue('')
  await app.getByTestId('ai-models-save').click()
  await expect(app.getByTestId('ai-models')).toBeVisible()
})

test('nobody pays for a poster that a full device cannot keep', async ({ app, server }) => {
  await feel(server, 'well')
  await begin(app, server, 'full')
  await generate(app).click()
  await confirm(app)
  await saveKey(app, 'sk-any')
  const { asked } = await drawings(server)
  // The key is saved while there is still room, so that the poster is what the full device
  // refuses.
  await fillDevice(app)
  await generate(app).click()
  await expect(app.getByTestId('ai-error')).toContainText('设备存储空间已满')
  // An unchanged count means that the app noticed the lack of room before it asked the service.
  expect((await drawings(server)).asked).toBe(asked)
})

test('the wait can be given up, and other cards be seen meanwhile', async ({ app, server }) => {
  await feel(server, 'slow&seconds=6')
  await begin(app, server, 'given-up')
  await generate(app).click()
  await confirm(app)
  await saveKey(app, 'sk-any')

  const before = await drawings(server)
  await generate(app).click()
  // The request must have reached the service before it is given up, or there would be nothing for
  // it to count as hung up.
  await expect.poll(async () => (await drawings(server)).asked).toBe(before.asked + 1)
  await app.getByTestId('ai-preview-close').click()
  // Closing the preview does not stop the drawing; the button now shows its progress. The pattern
  // takes 1% to 9%, so it waits for the drawing to have visibly begun.
  await expect(generate(app)).toHaveText(/停止等待 · [1-9]%/)
  await generate(app).click()
  await expect(app.getByTestId('ai-error')).toContainText('已停止等待')
  // Giving up must also end the request itself, not only the display of the wait.
  await expect.poll(async () => (await drawings(server)).hungUp).toBe(before.hungUp + 1)
  await app.getByTestId('ai-preview-close').click()
  await expect(app.getByTestId('ai-empty')).toBeVisible()

  await feel(server, 'slow&seconds=3')
  await generate(app).click()
  await app.getByTestId('ai-preview-close').click()
  // Another card is chosen while the drawing goes on. The finished poster still opens its preview
  // there, though that card has no button to generate.
  await app.getByTestId('template-plain').click()
  await expect(generate(app)).toHaveCount(0)
  await expect(app.getByTestId('ai-preview').locator('img')).toBeVisible()
  await app.getByTestId('ai-preview-close').click()
  await app.getByTestId('template-ai').click()

  // The question was about the old one.
  await generate(app).click()
  await app.getByTestId('ai-preview-close').click()
  await app.getByTestId('ai-poster').click()
  await app.getByTestId('ai-delete').click()
  // The question must first be seen, then go by itself when the new poster arrives. Otherwise an
  // answer meant for the old poster could delete the new one, and the count of two below would
  // fail.
  await expect(app.getByTestId('ai-delete-confirm')).toBeVisible()
  await expect(app.getByTestId('ai-delete-confirm')).toHaveCount(0)
  await app.getByTestId('ai-preview-close').click()
  await expect(app.getByTestId('ai-poster')).toHaveCount(2)
})

test('a poster waits for whoever writes a note over it', async ({ app, server }) => {
  await feel(server, 'slow&seconds=3')
  await begin(app, server, 'over')
  await generate(app).click()
  await confirm(app)
  await saveKey(app, 'sk-any')
  await generate(app).click()
  await app.getByTestId('ai-percent').waitFor()

  // Listening starts before the link is opened, so the answer cannot be missed; finished() waits
  // for its whole body as well.
  const drawn = app.waitForResponse('**/relay/drawing').then((answer) => answer.finished())
  const link = JSON.stringify({ shareType: 'text', value: '好书' })
  await app.evaluate(
    (address) => {
      window.location.hash = address
    },
    `nomra://share?${encodeURIComponent(link)}`,
  )
  await expect(app.getByTestId('ai-preview')).toBeHidden()
  await drawn
  // The changed label shows that the poster has been taken in behind the note. Only after that
  // does a hidden preview prove that it is being held back.
  await expect(app.getByTestId('ai-generate')).toHaveText('重新生成')
  await expect(app.getByTestId('ai-preview')).toBeHidden()
  await goBack(app)
  await expect(app.getByTestId('ai-preview').locator('img')).toBeVisible()
})

test('in a low window nothing of a poster is out of reach', async ({ app, server }) => {
  await feel(server, 'slow&seconds=3')
  await begin(app, server, 'low')
  // A phone on its side: 390 pixels of height are little for the preview and its buttons.
  await app.setViewportSize({ width: 844, height: 390 })
  await generate(app).click()
  await confirm(app)
  // The button to save lies behind the keyboard.
  await app.getByTestId('ai-key').last().fill('sk-any')
  await app.getByTestId('ai-key').last().press('Enter')
  await expect(app.getByTestId('ai-models')).toHaveCount(0)
  await generate(app).click()
  const preview = app.getByTestId('ai-preview')
  await expect(app.getByTestId('ai-percent')).toBeVisible()
  // A ratio of 1 asks for the whole button to be within the window, not just an edge of it.
  await expect(app.getByTestId('ai-preview-close')).toBeInViewport({ ratio: 1 })

  // It comes while the user closes the preview.
  await stopClock(app)
  await app.getByTestId('ai-preview-close').click()
  await expect(preview.locator('img')).toBeVisible()
  // Two seconds of timers run at once, so that whatever the closing had still to do is done before
  // the buttons of the new preview are tried.
  await app.clock.runFor(2000)
  await app.clock.resume()
  await app.getByTestId('ai-delete').click()
  await expect(app.getByTestId('ai-delete-confirm')).toBeInViewport({ ratio: 1 })
  await expect(app.getByTestId('ai-preview-close')).toBeInViewport({ ratio: 1 })
})

test('a poster of a week comes to the weeks, whatever is shown by then', async ({
  app,
  server,
}) => {
  // Four seconds leave time to close the preview and change the view before the poster is there.
  await feel(server, 'slow&seconds=4')
  const grant = await enter(server, 'weeks')
  const now = new Date().toISOString()
  // The record starts now, so it falls into the week that the card shows first; the week before
  // stays empty.
  await addRecord(server, grant, {
    user_items: [
      {
        id: rowId(grant, 1),
        title: '围城',
        type: 1,
        created_at: Date.parse(now),
        stime: Date.parse(now),
        time_info: JSON.stringify([{ stime: now }]),
      },
    ],
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'weeks')
  // The record has to be on the device before the card is opened, as the card is made from it.
  await app.getByTestId('home-list-item').waitFor()
  const item = { initialView: 'week', calendarTypes: [1] }
  await openRoute(app.getByTestId('tab-Home'), 'Share', { type: 'calendar-week', item })
  await app.getByTestId('template-ai').click()
  await generate(app).click()
  await confirm(app)
  await saveKey(app, 'sk-link')
  await generate(app).click()
  await app.getByTestId('ai-preview-close').click()

  const choose = async (setting: string) => {
    await app.getByTestId('share-settings').click()
    await app.getByTestId(setting).click()
  }
  // The poster was asked for from the week. It shows itself over the month as well, but is kept
  // with the week: the month has none, the week has one.
  await choose('share_calendar_view-month')
  await app.getByTestId('template-ai').click()
  await expect(app.getByTestId('ai-preview').locator('img')).toBeVisible()
  await app.getByTestId('ai-preview-close').click()
  await expect(app.getByTestId('ai-empty')).toBeVisible()
  await choose('share_calendar_view-week')
  await expect(app.getByTestId('ai-poster')).toHaveCount(1)

  // The week before has no poster of its own.
  await generate(app).click()
  await app.getByTestId('ai-preview-close').click()
  await choose('period-previous')
  await expect(app.getByTestId('share-empty')).toBeVisible()
  await expect(app.getByTestId('ai-preview').locator('img')).toBeVisible()
  await app.getByTestId('ai-preview-close').click()
  // This label, and not the one for drawing again, shows that the poster was not filed under the
  // week on the screen.
  await expect(generate(app)).toHaveText('生成图片')
  await choose('period-next')
  await expect(app.getByTestId('ai-poster')).toHaveCount(2)

  // Whoever leaves gives up the wait.
  const before = await drawings(server)
  await generate(app).click()
  await expect.poll(async () => (await drawings(server)).asked).toBe(before.asked + 1)
  await app.getByTestId('ai-preview-close').click()
  await app.getByTestId('share').getByTestId('header-back').click()
  await expect.poll(async () => (await drawings(server)).hungUp).toBe(before.hungUp + 1)
})

test('refusals say what to do, in the words of the service too', async ({ app, server }) => {
  await feel(server, 'well')
  await begin(app, server, 'refused')
  // A question that was closed without an answer is asked again.
  await generate(app).click()
  await expect(app.getByTestId('alert')).toBeVisible()
  await app.keyboard.press('Escape')
  await expect(app.getByTestId('alert')).toHaveCount(0)
  await app.getByTestId('ai-style-custom').click()
  // An empty style may be confirmed here; it is only refused when a poster is to be generated, and
  // the field then opens for it.
  await app.getByTestId('ai-text-confirm').click()
  await expect(app.getByTestId('ai-text')).toHaveCount(0)
  await generate(app).click()
  await confirm(app)
  await expect(app.getByText('请填写自定义风格')).toBeVisible()
  await app.getByTestId('ai-text-field').last().fill('水彩')
  await app.getByTestId('ai-text-confirm').click()
  await expect(app.getByTestId('ai-text')).toHaveCount(0)
  await generate(app).click()
  // An address without its scheme is refused and the form stays open, so it can be corrected in
  // place.
  await app.getByTestId('ai-base-url').last().fill('draws.example')
  await app.getByTestId('ai-key').last().fill('sk-wrong')
  await app.getByTestId('ai-models-save').click()
  await expect(app.getByText('Base URL 必须以')).toBeVisible()
  await app.getByTestId('ai-base-url').last().fill('https://draws.example/v1/')

  // Each row has a key that brings about one refusal, a word of the app's own advice and a piece
  // of the service's message. In the first, an ellipsis stands where the key would be.
  const refusals = [
    ['sk-wrong', 'API Key', 'Incorrect API key provided: …'],
    ['sk-quota', '额度', 'exceeded your current quota'],
    ['sk-model', '模型', "'gpt-image-2' does not exist"],
    ['sk-large', '过大', 'exceeds the maximum size'],
  ] as const
  // Each round needs the key form open, so it ends by opening it again for the next key.
  for (const [key, ours, theirs] of refusals) {
    await saveKey(app, key)
    await generate(app).click()
    await expect(app.getByTestId('ai-error')).toContainText(ours)
    await expect(app.getByTestId('ai-error')).toContainText(theirs)
    await app.getByTestId('ai-preview-close').click()
    await app.getByTestId('ai-config').click()
  }
})
