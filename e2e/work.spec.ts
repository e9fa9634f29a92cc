import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, test } from './app.js'

test.use({ outside: 'stand-in' })

const STARTED = '2026-01-05T04:00:00.000Z'

test('a podcast is described by its catalogue, its gaps are filled, an episode is ticked off', async ({
  app,
  server,
}) => {
  const email = 'lin'
  const grant = await enter(server, email)
  const round = { stime: STARTED, total: 1, unit: '集', infinity: true }
  await addRecord(server, grant, {
    user_items: [
      {
        id: rowId(grant, 1),
        type: 3,
        title: '忽左忽右',
        origin: 'applepodcast',
        did: '1400000401',
        stime: Date.parse(STARTED),
        time_info: JSON.stringify([round]),
        created_at: 1,
      },
    ],
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await app.getByTestId('head-tab-sound').click()
  await app.getByTestId('home-list-item').filter({ hasText: '忽左忽右', visible: true }).click()

  await app.getByTestId('item-page-detail').click()
  await expect(app.getByTestId('detail-synopsis')).toContainText('请来研究者和写作者')
  await expect(app.getByTestId('detail-specs')).toContainText('320 集')
  const borrowed = app.getByText('内容仅供参考')
  await expect(borrowed).toBeVisible()
  await app.getByTestId('detail-fill').click()
  await expect(app.getByText(/^已补全 \d 项信息$/)).toBeVisible()
  await expect(borrowed).toHaveCount(0)

  await app.getByTestId('item-page-record').click()
  await app.getByTestId('item-episodes').click()
  const episode = app.getByTestId('episode').filter({ hasText: 'Vol.319' })
  await episode.click()
  await expect(app.getByTestId('timeline-step').filter({ hasText: 'Vol.319' })).toBeVisible()
  await expect(app.getByTestId('item-step')).toHaveText('1')
})
