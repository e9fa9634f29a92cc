/*
 * Checks the channels of an account: their list, their order, their dialog and the page with the
 * works of one. Each test signs in to its own account with the same records, then goes from the
 * person tab to the list. Changes made in the managing mode are kept by its save button, so the
 * tests wait until that button is gone before they go on. Two tests read positions on the screen,
 * one to drag rows and one to tell the order of works.
 */
import type { Locator, Page } from '@playwright/test'
import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, type Server, test } from './app.js'
import { changeElsewhere, returnToApp } from './other-device.js'

/**
 * One number serves as priority and as time of creation. The list puts the higher priority on top,
 * so 床头 with 2 stands above 火车上 with 1. The options travel as a JSON string inside the row.
 */
const channel = (content: string, priority: number) => ({
  content,
  created_at: priority,
  options: JSON.stringify({ type: 'channel', source: 'paper', relativeTypes: [1], priority }),
})

/** Signs in to an account with two channels, of which one is used, a label and three works. */
async function enterWithChannels(app: Page, server: Server, email: string) {
  // The ids are made from the account and a name, so the function returned at the end lets a test
  // add further rows that fit this account.
  const grant = await enter(server, email)
  const id = (name: string) => rowId(grant, name)
  // A work carries its labels as a JSON string of its own, whose id has to match the row in
  // user_labels.
  const label_info = JSON.stringify([{ id: id('label'), label: '', content: '科幻' }])
  await addRecord(server, grant, {
    user_items: [
      { id: id('1'), title: '三体', type: 1, channel: id('bed'), label_info, created_at: 3 },
      { id: id('2'), title: '沙丘', type: 1, label_info, created_at: 2 },
      { id: id('3'), title: '围城', type: 1, created_at: 1 },
    ],
    user_labels: [
      { id: id('bed'), ...channel('床头', 2) },
      { id: id('train'), ...channel('火车上', 1) },
      { id: id('label'), content: '科幻', options: '{"type":"item"}', created_at: 3 },
    ],
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await expect(app.getByTestId('home-list-item')).toHaveCount(3)
  return id
}

async function openChannels(app: Page) {
  await app.getByTestId('tab-Person').click()
  await app.getByTestId('person-channels').click()
}

/** The titles as they are read from the top; lists keep recycled rows in another order. */
const titles = (works: Locator) =>
  works.evaluateAll((rows) =>
    rows
      .sort((a, b) => a.getBoundingClientRect().top - b.getBoundingClientRect().top)
      .map((row) => row.textContent),
  )

/** The rows of the list from top to bottom: name, count and types. */
const rows = (app: Page) => app.getByTestId('channels').getByTestId('channel-open')

test('channels are added, and removed when no work uses them', async ({ app, server }) => {
  await enterWithChannels(app, server, 'channels')
  await openChannels(app)
  await expect(rows(app)).toHaveText(['床头记录 1 条图书', '火车上记录 0 条图书'])

  await app.getByTestId('manage-add').click()
  await app.getByTestId('channel-panel').click()
  await app.getByTestId('built-in-qq').click()
  await expect(app.getByTestId('channel-name')).toHaveValue('腾讯视频')
  // The second click of a quick pair must not add the channel twice: just one 腾讯视频 is expected
  // below, on top of the older ones.
  await app.getByTestId('channel-dialog-confirm').dblclick()
  await expect(app.getByTestId('channel-dialog')).toHaveCount(0)
  await expect(rows(app)).toHaveText([/^腾讯视频/, /^床头/, /^火车上/])

  await app.getByTestId('manage').click()
  // All three channels get selected. The method all() does not wait for rows to appear, which is
  // fine here because the three were awaited above.
  for (const select of await app.getByTestId('channel-select').all()) await select.click()
  await app.getByTestId('manage-delete').click()
  // One channel in use stops the whole deletion, and the two unused ones stay as well.
  await expect(app.getByText('渠道【床头】下还有关联的记录，暂不能删除')).toBeVisible()
  await expect(rows(app)).toHaveCount(3)
  // These clicks take 床头 and 腾讯视频 out of the selection, so that 火车上 alone is deleted.
  await app.getByTestId('channel-select').nth(1).click()
  await app.getByTestId('channel-select').nth(0).click()
  await app.getByTestId('manage-delete').click()
  await app.getByTestId('manage-save').dblclick()
  await expect(app.getByTestId('manage-save')).toHaveCount(0)
  await expect(rows(app)).toHaveText([/^腾讯视频/, /^床头/])
})

/** Lifts a channel by its handle; what it answers drops it some rows further down. */
async function lift(app: Page, row: number) {
  // The place is measured before the lift, and the drop is reckoned from it, whatever the rows do
  // meanwhile.
  const place = await app.getByTestId(`sortable-row-${row}`).boundingBox()
  if (!place) throw new Error('not on screen')
  // The handle is no button: what presses it lifts the row.
  const x = place.x + place.width - 8
  const y = place.y + place.height / 2
  await app.mouse.move(x, y)
  await app.mouse.down()
  // The press has to last a moment before the row counts as lifted.
  await app.waitForTimeout(500)
  return async (further: number) => {
    // The way is made in five moves, so that the list sees the row pass over others and not just
    // arrive.
    await app.mouse.move(x, y + further * place.height, { steps: 5 })
    await app.mouse.up()
  }
}

test('channels stay in the order into which they were dragged', async ({ app, server }) => {
  const email = 'order'
  const id = await enterWithChannels(app, server, email)
  await openChannels(app)
  await app.getByTestId('manage').click()
  const dropFirst = await lift(app, 0)
  await dropFirst(1)
  await expect(rows(app)).toHaveText([/^火车上/, /^床头/])
  // Priority 3 is above those of both older channels, so the new one goes on top while the unsaved
  // order of the other two stays as dragged.
  const sofa = { id: id('sofa'), ...channel('沙发', 3) }
  await changeElsewhere(server, email, {}, {}, { user_labels: [sofa] })
  await returnToApp(app)
  await expect(rows(app)).toHaveText([/^沙发/, /^火车上/, /^床头/])

  // What comes while a row is in the air does not take its place in the hand.
  const dropSecond = await lift(app, 1)
  const balcony = { id: id('balcony'), ...channel('阳台', 4) }
  await changeElsewhere(server, email, {}, {}, { user_labels: [balcony] })
  await returnToApp(app)
  await expect(rows(app).first()).toHaveText(/^阳台/)
  await dropSecond(2)
  const order = [/^阳台/, /^沙发/, /^床头/, /^火车上/]
  await expect(rows(app)).toHaveText(order)
  await app.getByTestId('manage-save').click()
  await expect(app.getByTestId('manage-save')).toHaveCount(0)
  // After a reload nothing of the open page is left, so the order must come from what was saved.
  await app.reload()
  await openChannels(app)
  await expect(rows(app)).toHaveText(order)
})

test('a channel gets another name, other types and a cover', async ({ app, server }) => {
  await enterWithChannels(app, server, 'cover')
  await openChannels(app)
  await app.getByTestId('manage').click()
  await app.getByTestId('channel-edit').last().click()
  // Both are started together, because the chooser may open before the click has returned.
  const [chooser] = await Promise.all([
    app.waitForEvent('filechooser'),
    app.getByTestId('channel-cover').click(),
  ])
  await chooser.setFiles('assets/img/channel/kindle.png')
  await app.getByTestId('crop-confirm').click()
  await app.getByTestId('channel-name').fill('电视')
  // The type is added to the one the channel had, hence both names in the row below.
  await app.getByTestId('channel-type-4').click()
  await app.getByTestId('channel-dialog-confirm').click()
  await expect(rows(app)).toHaveText([/^床头/, '电视记录 0 条图书演出'])
  await expect(rows(app).last().locator('img')).toHaveAttribute('src', /\/cover\//)
})

test('works are given a channel, and lead to their pages and labels', async ({ app, server }) => {
  await enterWithChannels(app, server, 'uses')
  await openChannels(app)
  await rows(app).first().click()
  const page = app.getByTestId('channel-works')
  const works = page.getByTestId('channel-work')
  await expect(works).toHaveText(/三体/)

  await page.getByTestId('manage-add').click()
  await app.getByTestId('local-item').filter({ hasText: '围城' }).click()
  await app.getByTestId('local-item').filter({ hasText: '沙丘' }).click()
  await app.getByTestId('local-confirm').click()
  // Reading the titles does not wait for anything, so it is repeated until they fit. The picked
  // works come in the order of picking and before the older one; by time of creation 三体 would be
  // first.
  await expect.poll(() => titles(works)).toEqual(['围城', '沙丘', '三体'])
  await page.getByRole('checkbox', { name: '三体' }).click()
  await page.getByTestId('manage-delete').click()
  await page.getByTestId('manage-save').dblclick()
  await expect(page.getByTestId('manage-save')).toHaveCount(0)
  await expect.poll(() => titles(works)).toEqual(['围城', '沙丘'])

  await works.filter({ hasText: '沙丘' }).click()
  await app.getByTestId('item-label').click()
  const labelled = app.getByTestId('works-with-label')
  await expect(labelled.getByTestId('header-title')).toHaveText('科幻')
  // 三体 has left the channel but keeps its label, so the page of the label still counts two.
  await expect(labelled.getByTestId('home-list-item')).toHaveCount(2)

  await labelled.getByTestId('header-back').click()
  await expect(labelled).toHaveCount(0)
  // The pages beneath keep their own back buttons in the document; the last one belongs to the
  // page of the work.
  await app.getByTestId('header-back').last().click()
  await expect(app.getByTestId('item-footer')).toHaveCount(0)
  await page.getByTestId('header-back').click()
  await expect(rows(app).first()).toContainText('记录 2 条')
})
