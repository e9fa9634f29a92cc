import type { Page } from '@playwright/test'
import type { SyncRow } from '../src/types/sync.js'
import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, openSetting, type Server, test } from './app.js'

const LONG_PRESS_MS = 700
const MARCH = '2026-03-05T04:00:00.000Z'
const JANUARY = '2026-01-05T04:00:00.000Z'

interface Round {
  stime?: string
  etime?: string
  total?: number
  unit?: string
  stepInfo?: { step: number; time: string }[]
}

/** A work with its rounds, the current one first. */
const work = (title: string, type: number, ...rounds: Round[]): Omit<SyncRow, 'id'> => ({
  title,
  type,
  created_at: Date.parse(JANUARY),
  stime: Date.parse(rounds[0]?.stime ?? '') || 0,
  etime: Date.parse(rounds[0]?.etime ?? '') || 0,
  time_info: JSON.stringify(rounds),
})

const WORKS = [
  work('三体', 1),
  work('活着', 1, {
    stime: MARCH,
    total: 200,
    unit: '页',
    stepInfo: [{ step: 50, time: MARCH }],
  }),
  work('围城', 1, { stime: JANUARY, etime: MARCH }, { stime: JANUARY, etime: JANUARY }),
  work('霸王别姬', 2, { stime: JANUARY, etime: MARCH }),
]

/** Signs in to an account whose record came from another device. */
async function enterWithRecord(app: Page, server: Server, email: string, works: typeof WORKS) {
  const grant = await enter(server, email)
  const rows = works.map((row, i) => ({ id: rowId(grant, i), ...row }))
  await addRecord(server, grant, { user_items: rows })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  // It takes all touches.
  await expect(app.getByTestId('loading-overlay')).toHaveCount(0)
}

/** The page's headers and works from the top to the bottom, as they are read. */
const lines = (app: Page) =>
  app.getByTestId(/^(section-header|home-list-item)$/).evaluateAll((entries) =>
    entries
      .filter((entry) => !entry.closest('[inert]'))
      .sort((a, b) => a.getBoundingClientRect().top - b.getBoundingClientRect().top)
      .map((entry) => entry.textContent?.trim()),
  )

test('a long press begins and finishes a work, which moves through the sections', async ({
  app,
  server,
}) => {
  await enterWithRecord(app, server, 'home', WORKS)
  const finished = ['三月 / 2026', '二刷围城', '一月 / 2026', '一刷围城']
  const reading = '活着50/200页'
  await expect.poll(() => lines(app)).toEqual(['想读', '三体', '在读', reading, ...finished])

  const row = app.getByTestId('home-list-item').filter({ hasText: '三体' })
  const options = app.getByTestId(/^action-sheet-option/)
  await row.click({ delay: LONG_PRESS_MS })
  await expect(options).toHaveText(['开始', '结束'])
  await options.first().click()
  await expect.poll(() => lines(app)).toEqual(['在读', reading, '三体', ...finished])
  await expect(app.getByText('更新成功').last()).toBeVisible()

  await row.click({ delay: LONG_PRESS_MS })
  await expect(options).toHaveText(['结束'])
  await options.click()
  const all = ['在读', reading, expect.stringMatching(/月 \/ \d{4}$/), '三体', ...finished]
  await expect.poll(() => lines(app)).toEqual(all)
  await row.click({ delay: LONG_PRESS_MS })
  await expect(options).toHaveCount(0)
  await app.reload()
  await expect.poll(() => lines(app)).toEqual(all)
})

test('a swipe turns to the next type and no further', async ({ app, server }) => {
  await enterWithRecord(app, server, 'swipes', WORKS)
  await expect(app.getByText('三体')).toBeVisible()
  const finger = await app.context().newCDPSession(app)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...xs: number[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: xs.map((x) => ({ x, y: 200 })) })
  const swipe = async () => {
    await touch('touchStart', 380)
    for (let x = 360; x > 100; x -= 40) {
      await touch('touchMove', x)
      await app.waitForTimeout(16)
    }
    await touch('touchEnd')
  }
  const chosen = app.getByTestId('header').getByRole('tab', { selected: true })
  const pager = app.getByTestId('tab-pager')
  const place = () => pager.evaluate((view) => view.scrollLeft / view.clientWidth)
  await swipe()
  await expect(chosen).toHaveText('影视')
  await expect.poll(place).toBe(1)
  await expect.poll(() => lines(app)).toEqual(['三月 / 2026', '霸王别姬'])
  await swipe()
  await expect(chosen).toHaveText('声音')
  await expect(app.getByText('空空如也，快去添加吧～').filter({ visible: true })).toBeInViewport()
  // At once, while the page still moves.
  await app.getByTestId('head-tab-book').evaluate((tab: HTMLElement) => {
    tab.click()
    // The page is busy while the swipe runs out.
    setTimeout(() => {
      const end = performance.now() + 600
      while (performance.now() < end);
    })
  })
  await expect.poll(place).toBe(0)
  await expect(chosen).toHaveText('图书')
  await expect(app.getByText('三体')).toBeInViewport()
})

test('a screen over the tabs leaves Home where it was', async ({ app, server }) => {
  const films = Array.from({ length: 60 }, (_, i) => work(`第${i + 1}部`, 2))
  await enterWithRecord(app, server, 'place', films)
  await app.getByTestId('head-tab-movie').click()
  await expect(app.getByText(/^第\d+部$/).first()).toBeVisible()
  const places = () =>
    app
      .getByTestId(/^(tab-pager|record-list)$/)
      .evaluateAll((lists) => lists.map(({ scrollLeft, scrollTop }) => scrollLeft + scrollTop))
  await app.getByTestId('tab-pager').hover()
  await app.mouse.wheel(0, 1500)
  await expect.poll(async () => Math.max(...(await places()))).toBeGreaterThan(1000)
  const before = await places()
  await openSetting(app, 'about')
  await expect(app.getByTestId('tab-bar')).toBeHidden()
  await app.goBack()
  await expect(app.getByTestId('setting-about')).toBeVisible()
  await app.goBack()
  await app.getByTestId('tab-Home').click()
  await expect(app.getByTestId('head-tab-movie')).toHaveAttribute('aria-selected', 'true')
  expect(await places()).toEqual(before)
})

test('a long title gives way to the labels, which end at the margin', async ({ app, server }) => {
  const label_info = JSON.stringify([{ id: 'a', label: '', content: '和朋友一起看' }])
  const book = { ...work('很长的书名'.repeat(16), 1), label_info }
  await enterWithRecord(app, server, 'labels', [book])
  const label = app.getByText('和朋友一起看')
  await expect(label).toBeVisible()
  const { x = 0, width = 0 } = (await label.boundingBox()) ?? {}
  expect(x + width).toBeLessThan((app.viewportSize()?.width ?? 0) - 16)
  // It lies within the row's own button, which the Tab key takes as one.
  await expect(app.getByTestId('label-a')).toHaveJSProperty('tabIndex', -1)
})

test('a visitor reads what signing in is good for', async ({ app }) => {
  await expect(app.getByText('登录后即可同步你的记录')).toBeInViewport()
})
