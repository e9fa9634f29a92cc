/*
 * Checks the calendar tab against records put on the server before the page signs in. The first
 * two tests pin the page's clock to December of last year, so that June lies behind the present
 * day and is reached by scrolling. The test of the year wheel runs on the real date, and the one
 * of New Year lets a set clock run over midnight. Filters and views are changed through one sheet,
 * which has to be closed again before the lists beneath it can be used.
 */
import type { Page } from '@playwright/test'
import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, test } from './app.js'

const DAY_MS = 86_400_000

/**
 * The Swedish locale writes a date as year-month-day, as in 2025-06-10, which is the form that the
 * test ids of the days have. It takes the day in the time zone of the test process.
 */
const key = (time: number): string => new Date(time).toLocaleDateString('sv')

/** In early January today's week belongs to another year than its month: here it is December. */
const YEAR = new Date().getFullYear() - 1

/**
 * Sets the clock first and reloads after it, so that the app starts with the December date and
 * keeps nothing it worked out from the real one. Month 11 is December, since months count from 0.
 */
async function goToDecember(app: Page) {
  await app.clock.install({ time: new Date(YEAR, 11, 1) })
  await app.reload()
}

/** Noon of a day that has the day after it in the same month. */
const NOON = new Date(YEAR, 5, 10, 12).getTime()

/** To a part of the year. */
const scrollTo = (app: Page, list: string, part: number) =>
  app.getByTestId(list).evaluate((view, part) => {
    // June is the sixth of twelve months, so 5.2 / 12 of the height lands a little below its
    // start, as far as the months are about equally high.
    view.scrollTop = part * view.scrollHeight
  }, part)

/**
 * Waits until the options are gone, because the next step uses the list that the sheet covers.
 */
async function choose(app: Page, ...options: string[]) {
  await app.getByTestId('calendar-more').click()
  for (const option of options) await app.getByTestId(option).click()
  await app.getByTestId('sheet-close').click()
  await expect(app.getByTestId('calendar-options')).toHaveCount(0)
}

test('a year of the record by months and weeks, and what happened on a day', async ({
  app,
  server,
}) => {
  // Three things happen on 10 June, a millisecond apart: the start at +0, the third part at +1 and
  // the note at +2. The day lists them with the latest first, so the expected texts run from note
  // to start.
  const began = NOON
  const ended = began + DAY_MS
  const iso = (time: number) => new Date(time).toISOString()
  const round = {
    stime: iso(began),
    etime: iso(ended),
    stepInfo: [{ step: 3, time: iso(began + 1) }],
  }
  const grant = await enter(server, 'calendar')
  const book = { title: '三体', type: 1, stime: began, etime: ended, created_at: began }
  // The film itself belongs to 11 June; only its note, written the day before, brings its title
  // into the sheet of 10 June.
  const film = { title: '霸王别姬', type: 2, stime: ended, etime: ended, created_at: ended }
  await addRecord(server, grant, {
    user_items: [
      { id: rowId(grant, 'book'), did: '1', ...book, time_info: JSON.stringify([round]) },
      { id: rowId(grant, 'film'), did: '2', ...film, time_info: '[]' },
    ],
    feeds: [
      {
        id: rowId(grant, 'note'),
        user_item_id: rowId(grant, 'film'),
        content: '看哭了',
        created_at: began + 2,
      },
    ],
  })
  await goToDecember(app)
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'calendar')
  await expect(app.getByTestId('loading-overlay')).toHaveCount(0)
  await app.getByTestId('tab-Calendar').click()

  // Today is on screen, and the year's other months are a scroll away.
  await expect(app.locator('[aria-current="date"]')).toBeInViewport()
  await scrollTo(app, 'month-list', 5.2 / 12)
  const first = app.getByTestId(`day-${key(began)}`)
  await first.click()
  await expect(app.getByTestId('period-entry')).toHaveText([
    /霸王别姬.*看哭了/,
    /三体读完第1~3部分/,
    /三体开始阅读/,
  ])
  await app.getByTestId('sheet-close').click()
  await expect(app.getByTestId('period-sheet')).toHaveCount(0)

  await choose(app, 'calendar-view-week', 'calendar-type-movie')
  const works = app.getByTestId(/^week-works-/)
  await scrollTo(app, 'week-list', 5.2 / 12)
  // With films switched off the book comes right after the dates of the week. The locator matches
  // the works of any week, so this also needs just one week to have some.
  await expect(works).toHaveAccessibleName(/ – \d{4}-\d\d-\d\d, 三体/)
  await works.click()
  // The note of the film is gone with its type; start, third part and end of the book make three.
  await expect(app.getByTestId('period-entry')).toHaveCount(3)
  await app.getByTestId('period-title').first().click()
  await expect(app.getByTestId('period-sheet')).toHaveCount(0)
  await expect(app.getByTestId('item-title')).toHaveText('三体')

  // The choices are there after a restart.
  await app.goto('/#/')
  // Going to another hash does not load the document again, so the restart needs this reload.
  await app.reload()
  await app.getByTestId('tab-Calendar').click()
  await expect(app.getByTestId('week-list')).toBeVisible()
  await app.getByTestId('calendar-more').click()
  // One of the five types was switched off above, which leaves 4 of 5.
  await expect(app.getByTestId('calendar-filter')).toHaveText('记录筛选（4/5）')
  await expect(app.getByTestId('calendar-type-movie')).not.toBeChecked()
})

test('a wide window draws all works of a week that it has room for', async ({ app, server }) => {
  const grant = await enter(server, 'wide-week')
  // The twelve works end within 12 milliseconds of each other, so they fall into the same week and
  // still have a definite order.
  const user_items = Array.from({ length: 12 }, (_, n) => ({
    ...{ id: rowId(grant, n), did: `${n}`, title: `Work ${n}`, type: 1, created_at: NOON },
    etime: NOON + n,
  }))
  await addRecord(server, grant, { user_items })
  await app.setViewportSize({ width: 1000, height: 900 })
  await goToDecember(app)
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'wide-week')
  await app.getByTestId('tab-Calendar').click()
  await choose(app, 'calendar-view-week')
  await scrollTo(app, 'week-list', 5.2 / 12)
  await expect(app.getByTestId(/^week-works-/).locator('> *')).toHaveCount(12)
})

test('another year is chosen, refused, and left for today', async ({ app }) => {
  await app.getByTestId('tab-Calendar').click()
  const year = app.getByTestId('calendar-year')
  // One row up on this wheel is the year before; the answer decides what becomes of it.
  const turnBack = async (answer: string) => {
    await year.click()
    await app.getByTestId('year-wheel').press('ArrowUp')
    await app.getByTestId(`year-picker-${answer}`).click()
    await expect(app.getByTestId('year-picker')).toHaveCount(0)
  }
  const present = new Date().getFullYear()
  // If the present year is 2026, confirming gives 2025, cancelling drops the 2024 on the wheel and
  // keeps 2025, and today leads back to 2026.
  await turnBack('confirm')
  await expect(year).toHaveText(`${present - 1}`)
  await turnBack('cancel')
  await expect(year).toHaveText(`${present - 1}`)
  await turnBack('today')
  await expect(year).toHaveText(`${present}`)
  await expect(app.locator('[aria-current="date"]')).toBeInViewport()
})

test('the present day stays before the eyes over New Year, and keys go from day to day', async ({
  app,
}) => {
  await app.clock.install({ time: new Date('2027-12-31T23:59:30+08:00') })
  await app.reload()
  await app.getByTestId('tab-Calendar').click()
  await expect(app.getByTestId('calendar-year')).toHaveText('2027')
  // From 23:59:30 a minute leads to 00:00:30 on 1 January, with no reload in between: the open
  // page has to notice the new day by itself.
  await app.clock.runFor(60_000)
  await expect(app.getByTestId('calendar-year')).toHaveText('2028')
  const newYear = app.getByTestId('day-2028-01-01')
  await expect(newYear).toBeInViewport()

  await newYear.focus()
  // Down is a week and left is a day back: 1 + 7 - 1 = 7 January.
  await app.keyboard.press('ArrowDown')
  await app.keyboard.press('ArrowLeft')
  await expect(app.getByTestId('day-2028-01-07')).toBeFocused()
  // Tab leaves the month instead of going to 8 January, and the way back finds the day that had
  // the focus last.
  await app.keyboard.press('Tab')
  await expect(app.getByTestId('day-2028-02-01')).toBeFocused()
  await app.keyboard.press('Shift+Tab')
  await expect(app.getByTestId('day-2028-01-07')).toBeFocused()

  // Its week began in the year before.
  await choose(app, 'calendar-view-week')
  await expect(app.getByTestId('calendar-year')).toHaveText('2027')
  // 1 January 2028 is a Saturday, so its week starts on Monday, 27 December 2027, the 52nd of that
  // year.
  await expect(app.locator('[aria-current="date"]')).toHaveText('W52')
  await expect(app.locator('[aria-current="date"]')).toBeInViewport()
  // A phone turned on its side: the list gets another size, and today must not slip out of view.
  await app.setViewportSize({ width: 844, height: 390 })
  await expect(app.locator('[aria-current="date"]')).toBeInViewport()
})
