import type { Page } from '@playwright/test'
import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, openSetting, test } from './app.js'

const LONG_PRESS_MS = 700
const MARCH = '2026-03-05T04:00:00.000Z'
const time = Date.parse(MARCH)

/** Chooses the wall for films and goes to look at it. */
async function hangTickets(app: Page) {
  await openSetting(app, 'record-view')
  const settings = app.getByTestId('record-view-setting')
  await settings.getByTestId('head-tab-movie').click()
  await settings.getByTestId('movie-view-tickets').click()
  await settings.getByTestId('record-view-setting-save').click()
  await expect(settings).toHaveCount(0)
  await app.goBack()
  await app.getByTestId('tab-Home').click()
  await app.getByTestId('head-tab-movie').click()
}

test('films hang as tickets, which open their page and take a long press', async ({
  app,
  server,
}) => {
  const grant = await enter(server, 'tickets')
  const watching = { stime: MARCH, total: 24, unit: '集', stepInfo: [{ step: 6, time: MARCH }] }
  const seen = { stime: MARCH, etime: MARCH }
  const film = { type: 2, created_at: time, stime: time }
  await addRecord(server, grant, {
    user_items: [
      { ...film, id: rowId(grant, 1), title: '漫长的季节', time_info: JSON.stringify([watching]) },
      {
        ...film,
        id: rowId(grant, 2),
        title: '重庆森林',
        publisher: '王家卫',
        author: '["林青霞","金城武"]',
        thumb: 45,
        etime: time,
        time_info: JSON.stringify([seen]),
      },
      { id: rowId(grant, 3), type: 4, title: '茶馆', created_at: time },
    ],
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'tickets')
  await expect(app.getByTestId('loading-overlay')).toHaveCount(0)

  await hangTickets(app)
  const series = app.getByTestId(`movie-ticket-${rowId(grant, 1)}`)
  const movie = app.getByRole('button', {
    name: '重庆森林 王家卫 / 林青霞 / 金城武 2026.03.05 4.5',
  })
  await expect(series).toHaveText(/漫长的季节6\/24集$/)
  await expect(series).toHaveAccessibleName('漫长的季节 2026.03.05 6/24集')
  await expect(movie).toHaveText(/^★4.5重庆森林.*26\.03\.05$/)

  await series.click({ delay: LONG_PRESS_MS })
  const options = app.getByTestId(/^action-sheet-option/)
  await options.click()
  await expect(series).not.toContainText('6/24')
  await expect(app.getByText('更新成功').last()).toBeVisible()
  await expect(options).toHaveCount(0)
  await movie.click()
  await expect(app.getByTestId('item-title')).toHaveText('重庆森林')
  await app.goBack()

  // Shows keep the view that they had.
  await app.getByTestId('head-tab-show').click()
  await expect(app.getByTestId('home-list-item').filter({ hasText: '茶馆' })).toBeVisible()
})

test('a turned wall shows what was being looked at', async ({ app, server }) => {
  const grant = await enter(server, 'turned')
  await addRecord(server, grant, {
    user_items: Array.from({ length: 200 }, (_, i) => ({
      id: rowId(grant, i),
      title: `第${i}部`,
      type: 2,
      created_at: time - i,
    })),
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'turned')
  await hangTickets(app)

  const film = app.getByTestId(`movie-ticket-${rowId(grant, 100)}`)
  await app.getByTestId(`movie-ticket-${rowId(grant, 0)}`).hover()
  await expect(async () => {
    await app.mouse.wheel(0, 500)
    await expect(film).toBeInViewport({ ratio: 0.9, timeout: 200 })
  }).toPass({ intervals: [50] })
  await app.setViewportSize({ width: 820, height: 1180 })
  await expect(film).toBeInViewport()
  await app.setViewportSize({ width: 390, height: 844 })
  await expect(film).toBeInViewport()
})
