/*
 * Opens share cards from different screens, saves them as pictures and compares each picture with
 * the card on the page. `open` seeds an account with a fixed set of works, signs in and sets the
 * page's clock to 20 May 2026, so texts, file names and periods can be written out as constants.
 * `press` then walks to a card by test ids, `savePicture` returns the saved name and size, and
 * `expectWhole` checks that nothing was cut off. The index card seeds its own work, as it needs a
 * long history.
 */
import type { Page } from '@playwright/test'
import { addRecord, enter, post, rowId, signIn } from './accounts.js'
import { expect, type Server, test } from './app.js'
import { type SavedPicture, savePicture } from './saved-picture.js'

/**
 * Noon at +08:00 is 04:00 UTC, so the date is the same in both zones.
 */
const at = (day: string) => Date.parse(`${day}T12:00+08:00`)

/** Works that were finished in the second week of May 2026 and one that was begun in the third, today's. */
async function open(app: Page, server: Server, email: string, finished = 7) {
  const grant = await enter(server, email)
  const id = (name: string | number) => rowId(grant, name)
  // The titles count from 1: with the default of 7 they run from 书1 to 书7, and the last one serves
  // the tests as proof that all are shown.
  const done = Array.from({ length: finished }, (_, i) => ({
    id: id(i),
    title: `书${i + 1}`,
    stime: at('2026-05-11'),
    etime: at('2026-05-12'),
  }))
  // This work has no `etime`, so it counts as begun but not finished. It also stays out of the
  // ranking below, whose items come from `done` alone.
  const works = [...done, { id: id('open'), title: '三体', stime: at('2026-05-19') }]
  const list = { content: '十佳', options: '{"type":"ranking"}' }
  await addRecord(server, grant, {
    user_items: works.map((work) => ({ type: 1, created_at: at('2026-05-11'), ...work })),
    user_labels: [
      { id: id('list'), ...list, items: JSON.stringify(done.map(({ id }) => ({ id }))) },
    ],
    feeds: [
      {
        id: id('note'),
        user_item_id: id('open'),
        content: '黑暗森林',
        created_at: at('2026-05-19'),
      },
    ],
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  // The reload comes after the clock is set, so the app starts anew with the set date and holds
  // nothing worked out from the real one.
  await app.clock.install({ time: at('2026-05-20') })
  await app.reload()
}

const press = async (app: Page, ...buttons: (string | RegExp)[]) => {
  // The clicks run one after another, and each waits for its element, so a list of ids is a path
  // through screens. Where several elements share an id, the first is taken.
  for (const button of buttons) await app.getByTestId(button).first().click()
}

/** Three pixels to each point of the card. */
async function expectWhole(app: Page, { width, height }: SavedPicture) {
  const card = await app.getByTestId('share-card').boundingBox()
  // With 0 digits the difference must stay below half a point: a card 300 points wide needs a
  // picture of about 900 pixels. A card that isn't there counts as 0 and fails against any real
  // picture.
  expect(width / 3).toBeCloseTo(card?.width ?? 0, 0)
  expect(height / 3).toBeCloseTo(card?.height ?? 0, 0)
}

test('every share button leads to a card, which is saved whole and under its name', async ({
  app,
  server,
}) => {
  await open(app, server, 'buttons')
  // Each `way` starts from the screen that a reload leads to. `shows` holds texts of the card, and
  // `name` is the file name without its ending. A pattern is used where the start of a test id
  // varies.
  const cards: { way: (string | RegExp)[]; shows: string[]; name: string }[] = [
    { way: ['home-list-item', 'item-share'], shows: ['三体'], name: '三体' },
    {
      way: ['person-item', 'person-items-share'],
      shows: ['记录于Nomra'],
      name: 'Nomra 记录 2026-05-20',
    },
    {
      way: ['tab-Person', 'year', 'charts-share'],
      shows: ['2026年5月', '读了7本书', '写了1条感想'],
      name: 'Nomra 统计 2026-05',
    },
    {
      way: ['tab-Person', 'person-notes', /-open$/, 'note-page-share'],
      shows: ['黑暗森林'],
      name: '三体 2026-05-19',
    },
    {
      way: ['tab-Calendar', 'calendar-more', 'calendar-share'],
      shows: ['五月记忆', '书7', '三体'],
      name: 'Nomra 2026-05',
    },
    {
      way: ['tab-Person', 'person-labels', 'rank-card', 'rank-share'],
      shows: ['十佳', '书7'],
      name: '十佳',
    },
  ]
  for (const { way, shows, name } of cards) {
    await test.step(name, async () => {
      await press(app, ...way)
      for (const text of shows) await expect(app.getByTestId('share-card')).toContainText(text)
      const picture = await savePicture(app)
      expect(picture.name).toBe(`${name}.jpg`)
      await expectWhole(app, picture)
      // The reload closes the card and all screens under it, so the next way starts afresh.
      await app.reload()
    })
  }
  await press(app, 'tab-Person', 'person-labels')
  await app.getByTestId('rank-card').click({ button: 'right' })
  await press(app, 'action-sheet-option-1', 'shared-list-share')
  await expect(app.getByTestId('share-card')).toContainText('7 项 · 1人加入')
  expect((await savePicture(app)).name).toBe('十佳.jpg')
})

test('the index card of a work is saved with its whole history', async ({ app, server }) => {
  const email = 'index'
  const grant = await enter(server, email)
  // Days past 31 roll over into February, so day 40 is 9 February.
  const day = (n: number) => new Date(Date.UTC(2026, 0, n, 4)).toISOString()
  // Forty of the fifty episodes are seen, one a day, which gives the card a long history to draw.
  const stepInfo = Array.from({ length: 40 }, (_, i) => ({ step: i + 1, time: day(i + 1) }))
  const work = {
    title: '漫长的季节',
    type: 1,
    stime: Date.parse(day(1)),
    time_info: JSON.stringify([{ stime: day(1), total: 50, unit: '集', stepInfo }]),
  }
  await addRecord(server, grant, {
    user_items: [{ id: rowId(grant, 1), created_at: Date.parse(day(1)), ...work }],
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await press(app, 'home-list-item', 'item-share', 'template-index')
  const picture = await savePicture(app)
  await expect(app.getByTestId('share-card')).toContainText('读完第40集')
  await expectWhole(app, picture)
})

test('the picture of a ranking waits for the avatar of who made it', async ({ app, server }) => {
  const email = 'ranking'
  const avatar = 'https://pictures.example/me'
  const { access_token } = await enter(server, email)
  // The avatar is set before `open` signs in, so the app gets it with the account.
  await post(server, 'user/avatar', { avatar }, access_token)
  await open(app, server, email)
  await press(app, 'tab-Person', 'person-labels', 'rank-card')
  let hasCome = false
  // The route has to stand before the share button is pressed, so that the card's request for the
  // avatar meets the delay.
  await app.route(avatar, async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 2000))
    // The flag is raised only after the two seconds. A picture finished without waiting for the
    // avatar would find it still false.
    hasCome = true
    // The avatar comes from another origin, and a page may read such a picture back from a canvas
    // only if this header allows it.
    const headers = { 'Access-Control-Allow-Origin': '*' }
    const body = '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>'
    await route.fulfill({ contentType: 'image/svg+xml', body, headers })
  })
  await press(app, 'rank-share')
  await savePicture(app)
  expect(hasCome).toBe(true)
})

test('the settings change the wall of covers', async ({ app, server }) => {
  // Nineteen finished works and the open one make twenty covers: four full rows of five, or seven
  // rows of three with one place free.
  await open(app, server, 'wall', 19)
  await press(app, 'person-item', 'person-items-share')
  const card = app.getByTestId('share-card')
  const height = async () => (await card.boundingBox())?.height ?? 0
  const small = await height()
  await press(app, 'share-settings', 'share_theme-dark', 'share_size-3', 'sheet-close')
  await expect(card.getByText('记录于Nomra')).toHaveCSS('color', 'rgb(255, 255, 255)')
  // Seven rows of three are higher than four of five, though their covers are larger.
  await expect.poll(height).toBeGreaterThan(2 * small)
  const picture = await savePicture(app)
  await expectWhole(app, picture)

  // A window that gets narrow shows it smaller, in the middle, and saves the same.
  await app.setViewportSize({ width: 320, height: 700 })
  const edges = async () => {
    const { x = 0, width = 0 } = (await card.boundingBox()) ?? {}
    // The space left and right of the card. Two equal values mean it is centred; 11.5 on each side
    // leaves 297 of the 320 points for the card.
    return [x, 320 - x - width]
  }
  await expect.poll(edges).toEqual([11.5, 11.5])
  // Name and size must be those from before, so the picture doesn't follow the width of the
  // window.
  expect(await savePicture(app)).toEqual(picture)
})

test('the calendar shows weeks and months, also empty ones, each in its own template', async ({
  app,
  server,
}) => {
  await open(app, server, 'calendar')
  await press(app, 'tab-Calendar', 'calendar-more', 'calendar-share')
  const card = app.getByTestId('share-card')
  // Waits until the settings have gone, so that the next click or saved picture doesn't meet them
  // still open.
  const set = async (choice: string) => {
    await press(app, 'share-settings', choice)
    await expect(app.getByTestId('calendar-settings')).toHaveCount(0)
  }
  await set('period-previous')
  await expect(card).toHaveText('本月暂无记录2026.04.01 — 2026.04.30')
  await expectWhole(app, await savePicture(app))

  // Changing the view drops the step back: after April this is the week of today, 20 May, not one
  // in April. It holds the work begun on the 19th but none of those finished on the 12th.
  await set('share_calendar_view-week')
  await expect(card).toContainText('本周 · 2026.05.17 — 05.23')
  await expect(card).toContainText('三体')
  await expect(card).not.toContainText('书7')
  await press(app, 'template-cartoon')
  await set('period-previous')
  await expect(card).toContainText('上一周 · 2026.05.10 — 05.16')
  await expect(card).toContainText('书7')
  await set('share_calendar_view-month')
  await expect(card).toContainText('五月记忆')
  // Back in the week view, the card shows the current week again, yet the template chosen for
  // weeks is still set.
  await set('share_calendar_view-week')
  await expect(card).toContainText('本周')
  await expect(app.getByTestId('template-cartoon')).toBeChecked()

  // The days stay those that were chosen when a new week begins meanwhile.
  await app.clock.setSystemTime(at('2026-05-24'))
  await press(app, 'template-memory')
  await expect(app.getByTestId('template-memory')).toBeChecked()
  await expect(card).toContainText('2026.05.17 — 05.23')
})

test('who has no WeChat is told so', async ({ app, server }) => {
  await open(app, server, 'wechat')
  await press(app, 'home-list-item', 'item-share')
  for (const [way, answer] of [
    ['share-onWxChat', '抱歉，未检测到微信'],
    ['share-onWxTimeline', '暂未检测到微信'],
  ] as const) {
    // The export menu is opened anew for each way, as each has its own answer.
    await press(app, 'share-export', way)
    await expect(app.getByText(answer, { exact: true })).toBeVisible()
  }
})
