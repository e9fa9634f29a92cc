/*
 * Measures the calendar screen over ten years of works: opening it, going to another year,
 * changing from months to weeks, and scrolling. Every run passes through atCalendar, which fills
 * the record once, sets the view back to months and opens the screen until a marked day or week
 * appears. The runs then press the screen's own controls and watch the page for the result. The
 * bare reading shares the same filled record.
 */
import type { Database } from '@/db/database'
import { CalendarScreen } from '@/pages/calendar/CalendarScreen'
import { store } from '@/state/store'
import { userSettingAtom } from '@/state/user-setting'
import { bareRead, emptyRecord } from './bare'
import { decade, WORKS } from './fixture'
import { duration, longestTask, type Measurement } from './measure'
import { nextFrame, onStage, until } from './stage'

const find = (selector: string): HTMLElement | null => document.querySelector(selector)

/** A day or a week of which the grid says that something happened in it. */
const isMarked = (): boolean =>
  find('[data-testid^="day-"][aria-label*=","], [data-testid^="week-works-"]') !== null

/**
 * Shared by all measurements here. It is set before anything is awaited, so the record is filled
 * no more than once.
 */
let ready: Promise<void> | undefined

/**
 * Both tables are emptied first, because the works of the decade bear the same ids as those of
 * works().
 */
async function fill(database: Database): Promise<void> {
  await emptyRecord(database)
  await database.write((writer) => writer.insert('user_items', decade(WORKS)))
}

async function atCalendar(
  database: Database,
  work: (openingMs: number) => number | Promise<number>,
): Promise<number> {
  ready ??= fill(database)
  await ready
  // Needed for each run, since switchView leaves the weeks turned on.
  await store.set(userSettingAtom, { calendarViewMode: false })
  return onStage(database, <CalendarScreen />, isMarked, work)
}

/**
 * The event has to bubble, because React listens at the root and not at the element itself.
 */
const press = (key: string) =>
  find('[data-testid="year-wheel"]')?.dispatchEvent(
    new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }),
  )

/** To a year that nobody could foresee, from the last frame that shows the sheet with the years. */
const switchYear = (database: Database): Promise<number> =>
  atCalendar(database, async () => {
    find('[data-testid="calendar-year"]')?.click()
    // Each step waits for the one before to show on the page: the wheel must exist before it gets
    // a key, and must name the new year before it is confirmed. In 2026 that year is 2021.
    await until(() => find('[data-testid="year-wheel"]') !== null)
    press('PageUp')
    const earlier = String(new Date().getFullYear() - 5)
    await until(() => find('[data-testid="year-wheel"]')?.ariaValueText === earlier)
    find('[data-testid="year-picker-confirm"]')?.click()
    let lastSeen = 0
    // Moves the start of the clock forward for as long as the sheet is still there, so the time it
    // takes to close is left out.
    await until(() => {
      if (find('[data-testid="year-picker"]') === null) return true
      lastSeen = performance.now()
      return false
    })
    // A comma in the label marks a day with something in it, so an empty grid of the right year
    // does not end the wait.
    const first = `[data-testid="day-${earlier}-01-02"][aria-label*=","]`
    await until(() => find(first) !== null)
    return performance.now() - lastSeen
  })

/**
 * The clock covers both storing the setting and drawing the weeks.
 */
const switchView = (database: Database): Promise<number> =>
  atCalendar(database, () =>
    duration(async () => {
      await store.set(userSettingAtom, { calendarViewMode: true })
      await until(() => find('[data-testid^="week-works-"]') !== null)
    }),
  )

const STRIDE = 200

const scroll = (database: Database): Promise<number> =>
  atCalendar(database, () =>
    longestTask(async () => {
      const list = find('[data-testid="month-list"]')
      // Goes upwards, into earlier months, one stride a frame until the top is reached. The
      // position is read anew each time, and a missing list ends the loop at once.
      while (list && list.scrollTop > 0) {
        list.scrollBy(0, -STRIDE)
        await nextFrame()
      }
    }),
  )

/** The last whole year: the present one may be a day old, and then has next to nothing to read. */
const bareYear = async (database: Database): Promise<number> => {
  // This reading does not go through atCalendar, so it must see to the record itself.
  ready ??= fill(database)
  await ready
  const year = new Date().getFullYear() - 1
  const [start, end] = [new Date(year, 0, 1).getTime(), new Date(year + 1, 0, 1).getTime()]
  // Takes works that ended in the year, from its first moment up to but not including the next
  // year's, and those with any date of it among their rounds. The quote before the year ties the
  // match to the beginning of a date, as in "2025-03-01…; instr gives 0 when there is none.
  return bareRead(
    database,
    `(etime >= ${start} AND etime < ${end}) OR instr(time_info, '"${year}-') > 0`,
  )
}

/** Ten years with 10,000 works and 50,000 steps. */
export const CALENDAR_MEASUREMENTS: Measurement[] = [
  {
    name: 'Calendar: this year',
    run: (database) => atCalendar(database, (openingMs) => openingMs),
    bare: bareYear,
    most: 3,
  },
  {
    name: 'Calendar: this year, in all',
    // The same run as above, but without a bare reading beside it.
    run: (database) => atCalendar(database, (openingMs) => openingMs),
    most: 1200,
    runs: 3,
  },
  { name: 'Calendar: another year', run: switchYear, most: 150, runs: 5 },
  { name: 'Calendar: weeks for months', run: switchView, most: 150, runs: 5 },
  { name: 'Calendar: longest task of scrolling', run: scroll, most: 100, runs: 3 },
]
