/*
 * Checks how the episodes of a series are spread over days, and how far it counts as out. The
 * first test is one long story whose steps build on each other, so a step can't be moved or left
 * out without changing the numbers after it. The second one has a series entered by hand with a
 * thousand days, and one whose days can't be fetched at first. Days are reckoned from the real
 * date, in the time of China, even where the page's clock is set.
 */
import type { Page } from '@playwright/test'
import type { SyncRow } from '../src/types/sync.js'
import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, IN_PLACE, test } from './app.js'

test.use({ outside: 'stand-in' })

const DAY = 24 * 60 * 60_000

/** The day in China, where the page is, so many days from now. */
const day = (days: number): string =>
  new Date(Date.now() + 8 * 60 * 60_000 + days * DAY).toISOString().slice(0, 10)

const dayCell = (app: Page, days: number) => app.getByTestId(`chase-day-${day(days)}`)

/** Turns a wheel by some rows; the keys do what a finger does. */
async function turn(app: Page, wheel: string, key: string, times = 1): Promise<void> {
  // The keys go to the element with the focus, so the wheel gets it first; each press is one row.
  await app.getByTestId(wheel).focus()
  for (let i = 0; i < times; i += 1) await app.keyboard.press(key)
}

test('a running series is followed day by day', async ({ app, server }) => {
  const grant = await enter(server, 'chase')
  // Two episodes a day since five days ago, 24 in all.
  const series = { did: '1290325', origin: 'douban', title: '潮汐来信', type: 2 }
  const created_at = Date.now()
  await addRecord(server, grant, { user_items: [{ id: rowId(grant, 1), created_at, ...series }] })
  // Before the release time that the settings offer first.
  await app.clock.install({ time: new Date(`${day(0)}T17:58:30+08:00`) })
  await app.reload()
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'chase')
  await app.getByTestId('head-tab-movie').click()
  await app.getByTestId('home-list-item').click()
  await app.getByTestId('item-chase').click(IN_PLACE)

  const headline = app.getByTestId('chase-headline')
  // Five days with two episodes each, up to yesterday, make 10. Today's 11 and 12 are not out yet.
  await expect(headline).toHaveText('全 24 集 · 更新至 10 集')
  await expect(dayCell(app, -1)).toContainText('9–10集')
  await expect(dayCell(app, 0)).toContainText('11–12集')

  await test.step('more episodes on a day move the later ones', async () => {
    await dayCell(app, -1).click()
    await expect(app.getByTestId('chase-day-text')).toHaveText('第 9–10 集')
    // One row down is one episode more: yesterday has 9 to 11, and today starts at 12.
    await turn(app, 'chase-day-count', 'ArrowDown')
    await app.getByTestId('chase-day-save').click()
    await expect(headline).toContainText('更新至 11 集')
    await expect(dayCell(app, 0)).toContainText('12–13集')
  })

  await test.step('a removed day comes back with what it had', async () => {
    await dayCell(app, -1).click()
    await app.getByTestId('chase-day-clear').click()
    await expect(dayCell(app, -1)).toContainText('已删')
    // Without yesterday four days of two are left, which makes 8.
    await expect(headline).toContainText('更新至 8 集')
    await dayCell(app, -1).click()
    // Saving the removed day brings it back with two episodes, 9 and 10, and not with the three
    // that the step before had set.
    await app.getByTestId('chase-day-save').click()
    await expect(dayCell(app, -1)).toContainText('9–10集')
  })

  await test.step('a rule fills the days that are to come', async () => {
    await app.getByTestId('chase-rule').click()
    await app.getByTestId('chase-rule-perDay').click()
    // Two rows down lead from 2 to 4 a day. Of 24 episodes 10 are out, and the other 14 take four
    // days: 4, 4, 4 and 2. Today gets 11 to 14.
    await turn(app, 'chase-rule-count', 'ArrowDown', 2)
    await expect(app.getByTestId('chase-rule-apply')).toHaveText('填写 4 天 · 共 14 集')
    await app.getByTestId('chase-rule-apply').click()
    await expect(dayCell(app, 0)).toContainText('11–14集')
  })

  await test.step('at the release time the episodes of the day are out', async () => {
    await app.getByTestId('chase-settings').click()
    await app.getByTestId('chase-time-switch').click()
    await app.getByTestId('sheet-close').click()
    await expect(app.getByTestId('chase-time')).toHaveText('18:00 更新')
    await expect(headline).toContainText('更新至 10 集')
    // The clock was set to 17:58:30, so 90 seconds are enough to reach 18:00. The page stays open
    // and has to count today's four by itself: 10 + 4 = 14.
    await app.clock.runFor(90_000)
    await expect(headline).toContainText('更新至 14 集')
    await app.getByTestId('chase').getByTestId('header-back').click()
    await expect(app.getByTestId('item-chase-headline')).toHaveText('更新至 14 集')
  })

  await test.step('the calendar shows what is out and what comes', async () => {
    await app.getByTestId('item-bar').getByTestId('header-back').click()
    await expect(app.getByTestId('home-list-item')).toContainText('更新至 14 集')
    await app.getByTestId('tab-Calendar').click()
    await app.getByTestId('calendar-more').click()
    await app.getByTestId('display-chase').click()
    // The filter of records has no use while the calendar shows episodes, and is not offered.
    await expect(app.getByTestId('calendar-filter')).toHaveCount(0)
    await app.getByTestId('sheet-close').click()
    await app.getByTestId(`day-${day(0)}`).click()
    await expect(app.getByTestId('period-airing')).toHaveText('第 11–14 集 · 已更新')
    await app.getByTestId('period-title').click()
  })

  await test.step('the tracking ends', async () => {
    await app.getByTestId('item-chase-headline').click(IN_PLACE)
    await app.getByTestId('chase-settings').click()
    // A quick second click must do no harm; afterwards the work offers tracking as at the start.
    await app.getByTestId('chase-stop').dblclick()
    await expect(app.getByTestId('item-chase')).toHaveText('追剧')
  })
})

test('a series of decades opens at the present month, and one is not tracked without its days', async ({
  app,
  server,
}) => {
  const grant = await enter(server, 'long-chase')
  // One episode a week: entry 990 falls on today, (990 - 990) * 7 = 0, and entries 0 to 990 make
  // it episode 991. The last nine lie ahead, up to 63 days from now.
  const rules = Object.fromEntries(Array.from({ length: 1000 }, (_, i) => [day((i - 990) * 7), 1]))
  const created_at = Date.now()
  const works: Omit<SyncRow, 'id'>[] = [
    { did: '1290325', origin: 'douban', title: '潮汐来信' },
    {
      did: '1',
      origin: 'hand',
      title: '千集长剧',
      time_info: JSON.stringify([{ chase: { rules } }]),
    },
  ]
  await addRecord(server, grant, {
    user_items: works.map((work, i) => ({ id: rowId(grant, i), created_at, type: 2, ...work })),
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'long-chase')
  await app.getByTestId('head-tab-movie').click()

  await app.getByTestId('home-list-item').filter({ hasText: '千集长剧' }).click()
  await app.getByTestId('item-chase-headline').click(IN_PLACE)
  // About nineteen years of days lie above today, so the page must open there by itself, with the
  // headline still in view.
  await expect(dayCell(app, 0)).toBeInViewport()
  await expect(dayCell(app, 0)).toContainText('991集')
  await expect(app.getByTestId('chase-headline')).toBeInViewport()
  await app.getByTestId('chase').getByTestId('header-back').click()
  await app.getByTestId('item-bar').getByTestId('header-back').click()

  await app.getByTestId('home-list-item').filter({ hasText: '潮汐来信' }).click()
  await app.getByTestId('item-chase').waitFor()
  // Cut off before the click, so that the first try to track gets no days and has to say so.
  await app.route('**/relay**', (route) => route.abort())
  await app.getByTestId('item-chase').click(IN_PLACE)
  await expect(app.getByTestId('chase-note')).toHaveText('获取失败，稍后会自动重试')
  await app.getByTestId('chase').getByTestId('header-back').click()
  await app.getByTestId('item-bar').getByTestId('header-back').click()
  await app.unroute('**/relay**')
  // Opening the work once more is a new try; with the relay back, it gives the same numbers as in
  // the first test.
  await app.getByTestId('home-list-item').filter({ hasText: '潮汐来信' }).click()
  await app.getByTestId('item-chase').click(IN_PLACE)
  await expect(app.getByTestId('chase-headline')).toHaveText('全 24 集 · 更新至 10 集')
})
