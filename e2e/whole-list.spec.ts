import type { SyncRow } from '../src/types/sync.js'
import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, test } from './app.js'

const MARCH = '2026-03-05T04:00:00.000Z'

test('the whole record is searched, filtered and sorted, and opens from the counts', async ({
  app,
  server,
}) => {
  const email = 'whole-list'
  const grant = await enter(server, email)
  const works: Omit<SyncRow, 'id'>[] = [
    { title: '三体', type: 1, thumb: 50 },
    { title: '活着', type: 1, thumb: 30, stime: Date.parse(MARCH), etime: Date.parse(MARCH) },
    { title: '三体 电视剧', type: 2 },
    { title: '旧书', type: 1, status: -1 },
  ]
  const created_at = Date.parse(MARCH)
  await addRecord(server, grant, {
    user_items: works.map((work, i) => ({
      id: rowId(grant, i),
      created_at: created_at + i,
      ...work,
    })),
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await app.getByTestId('person-item').click()

  const total = app.getByTestId('record-total')
  await expect(total).toHaveText('共 3 条')
  await app.getByTestId('person-items-search').fill(' 三体 ')
  await expect(total).toHaveText('共 2 条')
  await app.getByTestId('record-filter').click()
  await app.getByTestId('filter-types-book').click()
  await expect(app.getByTestId('filter-title')).toHaveText('筛选（共 1 条）')
  await app.getByTestId('filter-confirm').click()
  const rows = app.getByTestId('person-items').getByTestId('home-list-item')
  await expect(rows).toHaveCount(1)
  await app.getByTestId('filter-chip-type').click()
  await expect(total).toHaveText('共 2 条')

  await app.getByTestId('record-filter').click()
  await app.getByTestId('filter-types-book').click()
  await app.getByTestId('filter-ratings-5').click()
  await app.getByTestId('filter-confirm').click()
  await app.getByTestId('filter-sheet').waitFor({ state: 'detached' })
  // The second tap falls on the chip that comes to the place of the first.
  await app.getByTestId('filter-chip-type').dblclick()
  await expect(app.getByTestId(/^filter-chip/)).toHaveText(['★5'])
  await app.getByTestId('filter-chip-thumb').click()
  await expect(total).toHaveText('共 2 条')
  await app.getByTestId('person-items-record_giveup').click()
  await expect(total).toHaveText('共 0 条')
})

test('a record that is still being read has no count, and never seems to be empty', async ({
  app,
  server,
}) => {
  const email = 'lin'
  const grant = await enter(server, email)
  const work = { id: rowId(grant, 0), type: 1, title: '三体', created_at: 1 }
  await addRecord(server, grant, { user_items: [work] })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await app.getByRole('button', { name: /三体/ }).waitFor()
  // It stands there once the sync is over.
  await app.getByTestId('person-item').waitFor()
  await app.evaluate(() => {
    const { postMessage } = Worker.prototype
    const held: (() => void)[] = []
    Worker.prototype.postMessage = function (...message: unknown[]) {
      held.push(() => Reflect.apply(postMessage, this, message))
    }
    const read = () => {
      Worker.prototype.postMessage = postMessage
      for (const send of held) send()
    }
    Object.assign(window, { read, seemedEmpty: false })
    new MutationObserver(() => {
      if (document.body.textContent?.includes('空空如也'))
        Object.assign(window, { seemedEmpty: true })
    }).observe(document.body, { childList: true, subtree: true })
  })
  await app.getByTestId('person-item').click()
  const total = app.getByTestId('record-total')
  await expect(total).toHaveText('')
  await app.getByTestId('record-filter').click()
  await expect(app.getByTestId('filter-title')).toHaveText('筛选')
  await app.evaluate('read()')
  await expect(app.getByTestId('filter-title')).toHaveText('筛选（共 1 条）')
  await app.getByTestId('filter-confirm').click()
  await expect(total).toHaveText('共 1 条')
  expect(await app.evaluate('seemedEmpty')).toBe(false)
})
