import type { Page } from '@playwright/test'
import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, test } from './app.js'

const DAY_MS = 86_400_000

async function openTimeline(app: Page) {
  await app.getByTestId('tab-Calendar').click()
  await app.getByTestId('calendar-more').click()
  await app.getByTestId('display-timeline').click()
}

async function closeSheet(app: Page) {
  await app.getByTestId('sheet-close').click()
  await expect(app.getByTestId('calendar-options')).toHaveCount(0)
}

test('the timeline goes on as one scrolls, and keeps the place when something is added', async ({
  app,
  server,
}) => {
  const grant = await enter(server, 'timeline')
  const id = (n: number | string) => rowId(grant, n)
  const works = Array.from({ length: 120 }, (_, n) => {
    const time = Date.now() - (n + 1) * DAY_MS
    const time_info = JSON.stringify([{ stime: new Date(time).toISOString() }])
    return { id: id(n), title: `Work ${n}.`, type: 1 + (n % 2), created_at: time, time_info }
  })
  const note = { id: id('note'), user_item_id: id(3), content: '', created_at: Date.now() }
  await addRecord(server, grant, { user_items: works, feeds: [note] })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'timeline')
  await expect(app.getByTestId('loading-overlay')).toHaveCount(0)
  await openTimeline(app)
  await app.getByTestId('calendar-view-week').click()
  const periods = app.getByTestId('timeline-period')
  await expect(periods.first()).toHaveText(/^W\d+\d{4}\.\d\d\.\d\d-/)
  await app.getByTestId('calendar-view-month').click()
  await expect(periods.first()).toHaveText(/月/)
  await closeSheet(app)

  const events = app.getByTestId('timeline-event')
  const event = (n: number) => events.filter({ hasText: `Work ${n}.` })
  await expect(events.filter({ hasText: '感想' })).toHaveText(/Work 3\./)
  const list = app.getByTestId('timeline-list')
  await expect(async () => {
    await list.evaluate((view) => {
      view.scrollTop = view.scrollHeight
    })
    await expect(event(115)).toBeInViewport({ timeout: 300 })
  }).toPass({ intervals: [100] })
  await expect(app.getByTestId('timeline-period-on-top')).toBeInViewport()

  // Started today, this one goes to the top; what was in sight around it stays.
  await event(115).click()
  await app.getByTestId('item-action-start').click()
  await app.goBack()
  await expect(event(114)).toBeInViewport()
  await expect(event(115)).not.toBeInViewport()
  await list.evaluate((view) => {
    view.scrollTop = 0
  })
  await expect(event(115)).toBeInViewport()
})

test('an empty timeline says so', async ({ app }) => {
  await openTimeline(app)
  await closeSheet(app)
  await expect(app.getByTestId('timeline-empty')).toHaveText('暂无记录')
})
