import type { Browser, Page } from '@playwright/test'
import { openEditorPage } from '../../e2e/editor-page.js'

/** What is measured from outside of the page, in milliseconds. */
interface PageMeasurement {
  name: string
  run: (browser: Browser, address: string) => Promise<number>
  most: number
}

const RUNS = 3

/** A machine that is busy elsewhere slows one run, hardly all. */
async function leastOf(run: () => Promise<number>): Promise<number> {
  const times: number[] = []
  for (let i = 0; i < RUNS; i += 1) times.push(await run())
  return Math.min(...times)
}

/** Opens a page in a browser that has nothing of the app yet. */
async function inNewPage<T>(browser: Browser, work: (page: Page) => Promise<T>): Promise<T> {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  try {
    return await work(await context.newPage())
  } finally {
    await context.close()
  }
}

const firstVisit = (browser: Browser, address: string): Promise<number> =>
  leastOf(() =>
    inNewPage(browser, async (page) => {
      const started = performance.now()
      await page.goto(address)
      await page.getByTestId('tab-bar').waitFor()
      return performance.now() - started
    }),
  )

/** What the page has worked so far, in milliseconds; a busy machine hardly lengthens it. */
async function workMeter(page: Page): Promise<() => Promise<number>> {
  const session = await page.context().newCDPSession(page)
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  return async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return 1000 * (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? Number.NaN)
  }
}

const openingEditor = (browser: Browser, address: string): Promise<number> =>
  leastOf(() =>
    inNewPage(browser, async (page) => {
      const worked = await workMeter(page)
      await openEditorPage(page, { address })
      await page.getByTestId('note-text').waitFor()
      return worked()
    }),
  )

const PICTURE = `data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==`

const paragraph = `<p>${'文字与<strong>粗体</strong>，'.repeat(14)}</p>`

/** 100 KB of text with 30 pictures. */
const LONG_NOTE = Array.from(
  { length: 30 },
  () => `${paragraph.repeat(8)}<img src="${PICTURE}" width="300">`,
).join('')

async function slowestKey(page: Page, worked: () => Promise<number>): Promise<number> {
  const times: number[] = []
  for (const key of ['Enter', ...'fluently', 'Backspace']) {
    const before = await worked()
    await page.keyboard.press(key)
    await page.evaluate(() => new Promise((done) => requestAnimationFrame(() => setTimeout(done))))
    times.push((await worked()) - before)
  }
  return Math.max(...times)
}

const writingLongNote = (browser: Browser, address: string): Promise<number> =>
  inNewPage(browser, async (page) => {
    const ask = await openEditorPage(page, { address })
    await ask('setContent', LONG_NOTE)
    await ask('focus')
    await page.locator('p').nth(120).click()
    const worked = await workMeter(page)
    return leastOf(() => slowestKey(page, worked))
  })

export const PAGE_MEASUREMENTS: PageMeasurement[] = [
  { name: 'First visit: until the first screen', run: firstVisit, most: 1500 },
  { name: 'Editor: work until it is ready', run: openingEditor, most: 1000 },
  { name: 'Editor: slowest key in a long note', run: writingLongNote, most: 50 },
]
