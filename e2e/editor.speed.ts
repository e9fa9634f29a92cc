/*
 * Measures how much work the page does to open the editor and to take in key presses in a long
 * note. `workMeter` returns a function that reads the browser's running total, so the cost of a
 * key is the difference between two readings.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './app.js'
import { openEditorPage } from './editor-page.js'

const PICTURE = `data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==`

const paragraph = `<p>${'文字与<strong>粗体</strong>，'.repeat(14)}</p>`

/** 100 KB of text with 30 pictures. */
const LONG_NOTE = Array.from(
  { length: 30 },
  () => `${paragraph.repeat(8)}<img src="${PICTURE}" width="300">`,
).join('')

/** What the page has worked so far, in milliseconds; a busy machine hardly lengthens it. */
async function workMeter(page: Page): Promise<() => Promise<number>> {
  const session = await page.context().newCDPSession(page)
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  return async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    // The browser counts in seconds. If the metric is missing, NaN makes the comparison fail
    // instead of passing as zero.
    return 1000 * (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? Number.NaN)
  }
}

test('the editor is ready within a second', async ({ page, server }) => {
  const worked = await workMeter(page)
  await openEditorPage(page, server)
  await page.getByTestId('note-text').waitFor()
  expect(await worked()).toBeLessThan(1000)
})

test('writing in a long note stays fluent', async ({ page, server }) => {
  const ask = await openEditorPage(page, server)
  expect(Buffer.byteLength(LONG_NOTE.replaceAll(PICTURE, ''))).toBeGreaterThan(100_000)
  await ask('setContent', LONG_NOTE)
  await ask('focus')
  await page.locator('p').nth(120).click()
  const worked = await workMeter(page)
  const slowest: number[] = []
  for (let round = 0; round < 3; round++) {
    const times: number[] = []
    for (const key of ['Enter', ...'fluently', 'Backspace']) {
      const before = await worked()
      await page.keyboard.press(key)
      // The frame callback runs before the page is drawn and the timeout after it, so the second
      // reading includes drawing.
      await page.evaluate(
        () => new Promise((done) => requestAnimationFrame(() => setTimeout(done))),
      )
      times.push((await worked()) - before)
    }
    slowest.push(Math.max(...times))
  }
  // Each round counts by its slowest key, and the best round decides: 30, 80 and 35 give 30, so
  // one disturbance does no harm.
  expect(Math.min(...slowest)).toBeLessThan(50)
})
