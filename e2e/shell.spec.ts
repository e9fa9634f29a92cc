import type { Locator, Page } from '@playwright/test'
import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, onTop, openSetting, stopClock, test, toast } from './app.js'

test('a link opens the calendar, before the start and after it', async ({ page, app }) => {
  const calendar = page.getByTestId('tab-Calendar')
  await expect(calendar).toHaveAttribute('aria-selected', 'false')
  await app.evaluate(() => {
    window.location.hash = '#nomra://calendar'
  })
  await expect(calendar).toHaveAttribute('aria-selected', 'true')

  const fresh = await page.context().newPage()
  await fresh.goto('/#NMWIDGET://calendar?from=widget')
  await expect(fresh.getByTestId('tab-Calendar')).toHaveAttribute('aria-selected', 'true')
})

test('the calendar link returns to the tabs from whatever lies over them', async ({ app }) => {
  await openSetting(app, 'about')
  await app.getByTestId('about-contact').click()
  await expect(app.getByTestId('feedback-copy')).toBeVisible()
  await app.evaluate(() => {
    window.location.hash = '#nomra://calendar'
  })
  await expect(app.getByTestId('tab-Calendar')).toBeVisible()
  await expect(app.getByTestId('tab-Calendar')).toHaveAttribute('aria-selected', 'true')
  await expect(app.getByTestId('tab-bar')).toHaveCount(1)
  await expect(app.getByTestId('about')).toHaveCount(0)
})

for (const link of ['nomra://calendars', 'nomra://share?%7Bbroken', 'share://%E0%A4%A', 'x://y']) {
  test(`the malformed link ${link} changes nothing`, async ({ page }) => {
    await page.goto(`/#${link}`)
    await expect(page.getByTestId('tab-Home')).toHaveAttribute('aria-selected', 'true')
    await expect(page.getByTestId('screen-error')).toHaveCount(0)
  })
}

test('the looks follow the system at once', async ({ app }) => {
  const ground = () =>
    app.evaluate(() => getComputedStyle(document.documentElement).backgroundColor)
  expect(await ground()).toBe('rgb(255, 255, 255)')
  await app.emulateMedia({ colorScheme: 'dark' })
  await expect.poll(ground).toBe('rgb(18, 18, 18)')
})

test("the browser's back button goes back within the app", async ({ app }) => {
  await app.getByTestId('tab-Person').click()
  await expect(app.getByTestId('tab-Person')).toHaveAttribute('aria-selected', 'true')
  await expect(app).toHaveTitle('我的 – Nomra')
  await app.goBack()
  await expect(app.getByTestId('tab-Home')).toHaveAttribute('aria-selected', 'true')
})

test('keys and screen readers go along to a screen that opens, and back to their place', async ({
  app,
}) => {
  const focused = app.locator(':focus')
  await app.getByTestId('tab-Person').press('Space')
  await expect(app.getByTestId('tab-Person')).toBeFocused()
  await app.getByTestId('person-settings').press('Enter')
  await expect(focused).toHaveRole('main')
  await expect(focused).toHaveAccessibleName('设置')
  await expect(app).toHaveTitle('设置 – Nomra')
  await app.keyboard.press('Tab')
  await expect(focused).toHaveAccessibleName('返回')

  await app.getByTestId('setting-about').press('Enter')
  await expect(focused).toHaveAccessibleName('关于')
  // This one covers the screen together with the frame around it.
  await app.getByTestId('about-contact').press('Enter')
  await expect(focused).toHaveAccessibleName('反馈')
  await app.goBack()
  await expect(app.getByTestId('about-contact')).toBeFocused()
  await app.goBack()
  await expect(app.getByTestId('setting-about')).toBeFocused()
  await app.getByTestId('header-back').filter({ visible: true }).press('Enter')
  await expect(app.getByTestId('person-settings')).toBeFocused()
  await app.getByTestId('tab-search').press('Enter')
  await expect(app).toHaveTitle('搜索 – Nomra')
  await app.goBack()
  await expect(app.getByTestId('tab-search')).toBeFocused()
})

test('rows that the keys lead to do not lie under the tabs', async ({ app, server }) => {
  const grant = await enter(server, 'keys')
  const works = Array.from({ length: 20 }, (_, n) => n + 1)
  await addRecord(server, grant, {
    user_items: works.map((n) => ({ id: rowId(grant, n), type: 1, title: `${n}`, created_at: n })),
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'keys')
  // It takes all keys.
  await expect(app.getByTestId('loading-overlay')).toHaveCount(0)
  const focused = app.locator(':focus')
  await app.getByTestId('home-list-item').first().focus()
  await expect(focused).toHaveText('20')
  const bar = await app.getByTestId('tab-Home').boundingBox()
  for (const n of works.slice(0, -1).reverse()) {
    await app.keyboard.press('Tab')
    await expect(focused).toHaveText(`${n}`)
    const row = await focused.boundingBox()
    expect(row && row.y + row.height).toBeLessThan(bar?.y ?? 0)
  }
})

/** Taps the button that leaves a screen, and once more where it was. */
async function leaveByTwoTaps(app: Page, button: Locator): Promise<void> {
  await button.click({ trial: true })
  const box = await button.boundingBox()
  if (!box) throw new Error('the screen has no such button')
  const screen = await button.elementHandle()
  await stopClock(app)
  await app.touchscreen.tap(box.x + 20, box.y + 20)
  await screen?.waitForElementState('hidden')
  await app.touchscreen.tap(box.x + 20, box.y + 20)
  await app.clock.runFor(1000)
}

test('two quick taps on "back" leave one screen', async ({ app }) => {
  await openSetting(app, 'record-view')
  await app.getByTestId('record-edit-categories').click()
  await app.getByTestId('record-add-category').click()
  await app.getByTestId('filter-name').waitFor()
  await leaveByTwoTaps(app, app.getByTestId('header-back').filter({ visible: true }).last())
  await expect(app.getByTestId('record-view-setting')).toBeVisible()
})

test('the second of them presses nothing on the tabs either', async ({ app }) => {
  await app.getByTestId('tab-Person').click()
  await app.getByTestId('person-settings').click()
  await leaveByTwoTaps(app, app.getByTestId('header-back').filter({ visible: true }))
  await expect(app.getByTestId('person')).toBeVisible()
})

test('a screen whose script does not come says so and can be tried again', async ({ page }) => {
  const script = '**/later-screens-*.js'
  await page.route(script, (route) => route.abort())
  await page.goto('/')
  await page.getByTestId('policy-agree').click()
  await page.getByTestId('sign-in-tip').click()
  await expect(page.getByTestId('screen-error')).toBeVisible()
  await page.unroute(script)
  await page.getByTestId('screen-error-retry').click()
  await expect(page.getByTestId('sign-in')).toBeVisible()
})

test('the newest page takes the record over, and the one before can call it back', async ({
  app,
}) => {
  // On a slow connection it takes the first page a while to let go of it.
  await app.route(/\/$/, async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1500))
    await route.continue()
  })
  const second = await app.context().newPage()
  await second.goto('/')
  await expect(second.getByTestId('tab-bar')).toBeVisible()
  await expect(app.getByTestId('parked')).toBeVisible()
  await expect(second.getByText('登录后即可同步你的记录')).toBeVisible()
  await app.getByTestId('parked-use-here').click()
  await expect(app.getByTestId('tab-bar')).toBeVisible()
  await expect(second.getByTestId('parked')).toBeVisible()
})

/** Holds the engine's files for a while, as its thread does that still writes when its page is gone. */
const HOLD_FILES = `
const hold = async () => {
  const storage = await navigator.storage.getDirectory()
  const folder = await storage.getDirectoryHandle('expo-sqlite')
  for await (const file of folder.values()) {
    const handle = await file.createSyncAccessHandle()
    setTimeout(() => handle.close(), 4000)
  }
}
hold().then(() => postMessage('held'), (error) => postMessage(error.name))`

test('a page waits for the files that the one before it still writes', async ({ app, server }) => {
  const empty = app.getByText('登录后即可同步你的记录')
  await expect(empty).toBeVisible()
  const writer = await app.context().newPage()
  await writer.route('**/writer', (route) => route.fulfill({ contentType: 'text/html', body: '' }))
  await writer.goto(`${server.address}/writer`)
  await app.goto('about:blank')
  const hold = () =>
    writer.evaluate(async (script) => {
      const thread = new Worker(URL.createObjectURL(new Blob([script])))
      const answer = await new Promise((resolve) => {
        thread.onmessage = ({ data }) => resolve(data)
      })
      if (answer !== 'held') thread.terminate()
      return answer
    }, HOLD_FILES)
  await expect.poll(hold).toBe('held')

  await app.goto(server.address)
  await expect(empty).toBeVisible()
  await expect(app.getByTestId('screen-error')).toHaveCount(0)
})

test('language, theme and font size change at once on what is visible', async ({ page }) => {
  await page.goto('/#showcase')
  const theme = page.getByTestId('showcase-theme')
  const looks = () =>
    theme.evaluate((element) => {
      const text = [...element.querySelectorAll('*')].at(-1) ?? element
      const { color, fontSize } = getComputedStyle(text)
      return { text: element.textContent, color, fontSize }
    })
  await theme.waitFor()
  for (const [look, changed] of [
    ['language', 'text'],
    ['theme', 'color'],
    ['font', 'fontSize'],
  ] as const) {
    const before = await looks()
    await page.getByTestId(`showcase-${look}`).click()
    await expect.poll(async () => (await looks())[changed]).not.toBe(before[changed])
  }
})

test('a page that was left open needs no more files of the app', async ({ app, server }) => {
  const grant = await enter(server, 'days')
  const work = { id: rowId(grant, 'w'), title: '三体', type: 1, created_at: 1 }
  const content_json = JSON.stringify('<ul><li>黑暗森林</li></ul>')
  const note = { id: rowId(grant, 'n'), user_item_id: work.id, content: '…', content_json }
  await addRecord(server, grant, { user_items: [work], feeds: [{ ...note, created_at: 2 }] })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'days')
  const fetched = () =>
    app.evaluate(() =>
      performance
        .getEntriesByType('resource')
        .map(({ name }) => name)
        .join(' '),
    )
  for (const file of ['parsers', 'browser', 'areas', 'single']) {
    await expect.poll(fetched).toContain(`/${file}`)
  }
  // An update of the server has replaced them.
  await app.route(/\/(_expo|assets)\//, (route) => route.fulfill({ status: 404 }))

  await app.getByTestId('tab-Person').click()
  await app.getByTestId('person-notes').click()
  await app.getByTestId(`note-${note.id}-open`).click()
  await expect(app.getByTestId('note-content')).toHaveText('黑暗森林')
  await app.getByTestId('note-page-edit').click()
  await app.getByTestId('action-sheet-option-0').click()
  const text = app.frameLocator('[data-testid="note-editor"]').getByTestId('note-text')
  await expect(text.locator('li')).toHaveText('黑暗森林')
  for (const screen of ['note-input', 'note-page', 'note-list']) {
    await onTop(app, 'header-back').click()
    await expect(app.getByTestId(screen)).toHaveCount(0)
  }
  await openSetting(app, 'data')
  await app.getByTestId('backup-now').click()
  await toast(app, '备份成功')
})
