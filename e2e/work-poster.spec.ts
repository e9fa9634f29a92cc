import { readFileSync } from 'node:fs'
import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, test } from './app.js'

const day = (n: number) => new Date(Date.UTC(2026, 0, n, 4)).toISOString()

/** A JPEG tells its height behind the mark of its first frame. */
const heightOf = (jpeg: Buffer) => jpeg.readUInt16BE(jpeg.indexOf('ffc0', 'hex') + 5)

test('the index card of a work is saved with its whole history', async ({ app, server }) => {
  const email = 'poster@example.com'
  const grant = await enter(server, email)
  const stepInfo = Array.from({ length: 40 }, (_, i) => ({ step: i + 1, time: day(i + 1) }))
  const work = {
    title: '漫长的季节',
    type: 1,
    stime: Date.parse(day(1)),
    time_info: JSON.stringify([{ stime: day(1), total: 50, unit: '集', stepInfo }]),
  }
  await addRecord(server, grant, {
    user_items: [{ id: rowId(grant, 1), created_at: Date.parse(day(1)), ...work }],
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await app.getByTestId('home-list-item').click()
  await app.getByTestId('item-share').click()
  await app.getByTestId('template-index').click()
  await app.getByTestId('share-export').click()
  const saved = app.waitForEvent('download')
  await app.getByTestId('share-onSave').click()
  const file = await saved
  expect(file.suggestedFilename()).toBe('漫长的季节.jpg')

  const card = app.getByTestId('share-card')
  await expect(card).toContainText('读完第40集')
  const height = (await card.boundingBox())?.height ?? 0
  expect(heightOf(readFileSync(await file.path())) / 3).toBeCloseTo(height, 0)
})
