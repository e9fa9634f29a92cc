/*
 * Measures how soon the charts screen shows its figures, on opening and after a change of period.
 * atCharts makes sure of the ten-year record, stores the mode and opens the screen until the
 * figures of that mode are found. switchPeriod goes on from there: it works the period picker by
 * click and key, and times only the last step.
 */
import type { Database } from '@/db/database'
import { ChartsScreen } from '@/pages/charts/ChartsScreen'
import type { ChartsMode } from '@/pages/charts/useChartsMode'
import { kvStore } from '@/platform/kv-store'
import { bareRead } from './bare'
import { duration, type Measurement } from './measure'
import { onStage, until } from './stage'
import { decadeWithNotes } from './timeline'

const find = (selector: string): HTMLElement | null => document.querySelector(selector)

/**
 * What must be on the page before the charts of a mode count as shown.
 */
const FIGURES: Record<ChartsMode, string> = {
  year: '[data-testid="year"]',
  month: '[data-testid="month-figures"]',
}

async function atCharts(
  database: Database,
  mode: ChartsMode,
  work: (openingMs: number) => number | Promise<number>,
): Promise<number> {
  await decadeWithNotes(database)
  // Stored before the screen opens, because the wait below looks for the figures of this very
  // mode.
  await kvStore.set('chartsMode', mode)
  return onStage(database, <ChartsScreen />, () => find(FIGURES[mode]) !== null, work)
}

/** Five years back, from the press that confirms it until its figures are there. */
const switchPeriod = (database: Database, mode: ChartsMode): Promise<number> =>
  atCharts(database, mode, async () => {
    const now = new Date()
    const year = now.getFullYear() - 5
    // The label tells the new period from the old. In June 2026 the month's begins with "2021年6月";
    // the closing 月 keeps January from matching October to December.
    const shown =
      mode === 'year'
        ? `${FIGURES.year}[aria-label^="${year} "]`
        : `[aria-label^="${year}年${now.getMonth() + 1}月"]`
    find('[data-testid="charts-period"]')?.click()
    await until(() => find('[data-testid="period-year"]') !== null)
    find('[data-testid="period-year"]')?.dispatchEvent(
      new KeyboardEvent('keydown', { key: 'PageDown', bubbles: true, cancelable: true }),
    )
    // Confirming must wait until the wheel names the new year, or the old one could be taken.
    await until(() => find('[data-testid="period-year"]')?.ariaValueText === String(year))
    // The clock starts here, so opening the picker and turning its wheel do not count.
    return duration(async () => {
      find('[data-testid="period-picker-confirm"]')?.click()
      await until(() => find(shown) !== null)
    })
  })

/** Ten years with 10,000 works, 50,000 steps and 5,000 notes. */
export const CHARTS_MEASUREMENTS: Measurement[] = [
  {
    name: 'Charts: first month',
    run: (database) => atCharts(database, 'month', (openingMs) => openingMs),
    bare: bareRead,
    most: 1.5,
  },
  {
    name: 'Charts: another month',
    run: (database) => switchPeriod(database, 'month'),
    bare: bareRead,
    most: 0.4,
  },
  {
    name: 'Charts: another year',
    run: (database) => switchPeriod(database, 'year'),
    bare: bareRead,
    most: 0.2,
  },
]
