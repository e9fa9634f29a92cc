import type { Page } from '@playwright/test'
import type { SyncAnswer, SyncRow } from '../src/types/sync.js'
import { addRecord, enter, post, rowId, signIn } from './accounts.js'
import { expect, type Server, test } from './app.js'
import { changeElsewhere, returnToApp } from './other-device.js'
import { centre, draw } from './touch.js'

const NAMES = ['科幻', '小说', '经典']

/** Signs in to an account with works, labels and a list; answers what the server holds of it later. */
async function open(app: Page, server: Server, email: string, works: number) {
  const grant = await enter(server, email)
  const id = (name: string) => rowId(grant, name)
  const ref = JSON.stringify([{ id: id('l0'), label: '', content: NAMES[0] }])
  const items = Array.from({ length: works }, (_, i) => ({ id: id(`w${i}`) }))
  await addRecord(server, grant, {
    user_items: items.map((item, i) => ({
      ...item,
      type: 1,
      title: `书${i + 1}`,
      created_at: 1000 - i,
      label_info: i < 2 ? ref : '[]',
    })),
    user_labels: [
      ...NAMES.map((content, i) => ({
        id: id(`l${i}`),
        content,
        options: JSON.stringify({ type: 'item', labelPriority: 3 - i }),
        created_at: 1,
      })),
      {
        id: id('list'),
        content: '十佳',
        options: '{"type":"ranking"}',
        items: JSON.stringify(items.slice(0, -2)),
        created_at: 1,
      },
    ],
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await app.getByTestId('loading-overlay').waitFor({ state: 'detached' })
  await app.getByTestId('tab-Person').click()
  await app.getByTestId('person-labels').click()
  return async (table: 'user_items' | 'user_labels'): Promise<SyncRow[]> => {
    const { data } = await post<{ data: SyncAnswer }>(
      server,
      'sync',
      { owner: grant.properties.id, since: 0 },
      grant.access_token,
    )
    return data.rows[table] ?? []
  }
}

const back = (app: Page) => app.getByTestId('header-back').last().click()

test('labels are added, named, grouped, put in order and taken off works', async ({
  app,
  server,
}) => {
  const stored = await open(app, server, 'labels', 4)
  const names = app.getByTestId('name-row')
  await app.getByTestId('head-tab-label').click()
  await app.getByTestId('labels-edit').click()
  await app.getByTestId('manage-groups').click()
  await app.getByTestId('group-editor').getByTestId('manage-add').click()
  await app.getByTestId('prompt-input').fill('文学')
  await app.getByTestId('prompt-confirm').click()
  await expect(app.getByTestId('group-editor').getByTestId('name-row')).toHaveText(['文学'])
  await back(app)

  await app.getByTestId('manage-add').click()
  await app.getByTestId('label-name').fill(' 小说 ')
  await app.getByTestId('label-dialog-confirm').click()
  await expect(app.getByText('已重复的标签名')).toBeVisible()
  await app.getByTestId('label-name').fill('"a", b 🎉')
  await app.getByTestId('label-dialog').getByText('文学').click()
  await app.getByTestId('label-dialog-confirm').click()
  await expect(names).toHaveText(['"a", b 🎉', ...NAMES])

  // An order that is not saved yet outlives a new name.
  await app.getByTestId('manage').click()
  await app.getByTestId('name-select').nth(3).click()
  await app.getByTestId('manage-top').click()
  await app.getByTestId('name-edit').nth(2).click()
  await app.getByTestId('label-name').fill('科学幻想')
  await app.getByTestId('label-dialog-confirm').click()
  await expect(names).toHaveText(['经典', '"a", b 🎉', '科学幻想', '小说'])
  await app.getByTestId('name-select').nth(3).click()
  await app.getByTestId('manage-delete').click()
  await app.getByTestId('manage-save').click()
  await expect(app.getByText('保存成功')).toBeVisible()
  await expect(names).toHaveText(['经典', '"a", b 🎉', '科学幻想'])
  await back(app)

  const cards = app.getByTestId('label-card')
  await expect(cards).toHaveText(['"a", b 🎉', '经典', '科学幻想记录 2'])
  await cards.nth(2).click()
  await expect(app.getByTestId('label-work')).toContainText(['书1', '书2'])
  await app.getByTestId('label-works').getByTestId('manage-add').click()
  await app.getByTestId('local-item').filter({ hasText: '书4' }).click()
  await app.getByTestId('local-confirm').click()
  await app.getByRole('checkbox', { name: '书1' }).click()
  await app.getByTestId('label-works').getByTestId('manage-delete').click()
  await app.getByTestId('manage-save').click()
  await expect(app.getByTestId('label-work')).toContainText(['书4', '书2'])
  await app.getByTestId('label-work').filter({ hasText: '书2' }).click({ delay: 700 })
  await app.getByRole('button', { name: '确认' }).last().click()
  await expect(app.getByTestId('label-work')).toHaveCount(1)
  await back(app)
  await expect(cards.nth(2)).toHaveText('科学幻想记录 1')

  const carriers = async () =>
    (await stored('user_items'))
      .filter(({ label_info }) => String(label_info ?? '[]') !== '[]')
      .map(({ title, label_info }) => [title, JSON.parse(String(label_info))[0].content])
  await expect.poll(carriers).toEqual([['书4', '科学幻想']])
})

test('a list is put in order by finger, mouse and keys, also beyond the screen', async ({
  app,
  server,
}) => {
  const stored = await open(app, server, 'order', 30)
  await app.getByTestId('rank-card').dblclick()
  const works = app.getByTestId('rank-work')
  const first = async (count: number) => (await works.allTextContents()).slice(0, count).join(' ')
  await expect(works.first()).toHaveText('书1')
  expect(await app.evaluate(() => String(getSelection()))).toBe('')
  // While the list is only looked at, neither keys nor a long press move anything.
  await expect(app.getByTestId('sortable-row-0')).toHaveCount(0)
  await draw(app, works.first(), 150, 500)
  await expect(app.getByTestId('manage-save')).toHaveCount(0)

  // A second tap is not for what has taken the button's place.
  await app.getByTestId('manage').dblclick()
  await app.getByTestId('manage-cancel').dblclick()
  await app.getByTestId('manage').dblclick()
  await expect(app.getByTestId('manage-all')).toHaveText('全选')
  await expect(app.getByTestId('manage-count')).toHaveCount(0)
  const handle = (row: number) => app.getByTestId('rank-drag').nth(row)
  await draw(app, handle(0), 72 * 1.7, 500)
  await expect.poll(() => first(4)).toBe('书2 书3 书1 书4')

  const { x, y } = await centre(handle(3))
  await app.mouse.move(x, y)
  await app.mouse.down()
  await app.waitForTimeout(500)
  await app.mouse.move(x, y - 72 * 2.7, { steps: 5 })
  await app.mouse.up()
  await expect.poll(() => first(4)).toBe('书4 书2 书3 书1')

  await app.getByTestId('sortable-row-0').focus()
  await app.keyboard.press('ArrowDown')
  await expect.poll(() => first(4)).toBe('书2 书4 书3 书1')

  // Held at the lower edge, the list scrolls on.
  const { y: top } = await centre(handle(0))
  await draw(app, handle(0), 740 - top, 500, 3500)
  await expect(works.first()).not.toHaveText('书2')
  await app.getByTestId('manage-save').click()
  await expect(app.getByTestId('manage-save')).toHaveCount(0)
  const order = async () => {
    const list = (await stored('user_labels')).find(({ content }) => content === '十佳')
    const ids: { id: string }[] = JSON.parse(String(list?.items))
    return ids.map(({ id }) => Number(id.split('-w').at(-1)) + 1)
  }
  const others = [4, 3, 1, ...Array.from({ length: 24 }, (_, i) => i + 5)]
  await expect.poll(async () => (await order()).filter((book) => book !== 2)).toEqual(others)
  // No screen shows so many rows.
  expect((await order()).indexOf(2)).toBeGreaterThan(11)

  // What goes to the top leaves the others where they are.
  await app.getByTestId('manage').click()
  await app.getByTestId('rank-works').evaluate((list) => {
    list.scrollTop = list.scrollHeight
  })
  const near = works.filter({ hasText: '书25' })
  await expect(near).toBeInViewport()
  await app.getByTestId('rank-top').last().click()
  await expect(near).toBeInViewport()
  await expect.poll(() => first(1)).toBe('书28')
})

test('what another device adds shows in open lists and editors, beside an order that is not saved', async ({
  app,
  server,
}) => {
  const email = 'elsewhere'
  await open(app, server, email, 3)
  const grant = await enter(server, email)
  const names = app.getByTestId('name-row')
  const addElsewhere = async (kind: string, options: object) => {
    const row = { id: rowId(grant, kind), content: kind, options: JSON.stringify(options) }
    await changeElsewhere(server, email, {}, {}, { user_labels: [{ ...row, created_at: 9 }] })
    await returnToApp(app)
  }
  await app.getByTestId('labels-edit').click()
  await expect(names).toHaveText(['十佳'])
  await addElsewhere('other', { type: 'ranking', priority: 9 })
  await expect(names).toHaveText(['other', '十佳'])
  await back(app)

  const works = app.getByTestId('rank-work')
  await app.getByTestId('rank-card').filter({ hasText: '十佳' }).click()
  await expect(works).toHaveText(['书1'])
  const items = JSON.stringify([{ id: rowId(grant, 'w2') }, { id: rowId(grant, 'w0') }])
  await changeElsewhere(server, email, { user_labels: [{ id: rowId(grant, 'list'), items }] })
  await returnToApp(app)
  await expect(works).toHaveText(['书3', '书1'])
  await back(app)

  await app.getByTestId('head-tab-label').click()
  await app.getByTestId('labels-edit').click()
  await app.getByTestId('manage').click()
  await app.getByTestId('name-select').last().click()
  await app.getByTestId('manage-top').click()
  await expect(names).toHaveText(['经典', '科幻', '小说'])
  await addElsewhere('label', { type: 'item', labelPriority: 9 })
  await expect(names).toHaveText(['label', '经典', '科幻', '小说'])
  await app.getByTestId('manage-save').click()
  await app.getByTestId('manage-groups').click()
  await addElsewhere('group', { labelGroup: true })
  await expect(app.getByTestId('group-editor').getByTestId('name-row')).toHaveText(['group'])
})

test('a work that is taken off a list on its own page stays off', async ({ app, server }) => {
  const stored = await open(app, server, 'off', 6)
  await app.getByTestId('rank-card').click()
  const works = app.getByTestId('rank-work')
  await works.filter({ hasText: '书2' }).click()
  await app.getByTestId('item-more').click()
  await app.getByText('记录设置').click()
  await app.getByTestId('record-lists').click()
  await app.getByTestId(/^label-.+-list$/).click()
  await app.getByTestId('label-confirm').click()
  await app.getByTestId('record-confirm').click()
  await expect(app.getByText('保存成功')).toBeVisible()
  await back(app)
  await expect(works).toHaveText(['书1', '书3', '书4'])

  await app.getByTestId('manage').click()
  await app.getByTestId('rank-top').last().click()
  await app.getByTestId('manage-save').click()
  const order = async () => {
    const list = (await stored('user_labels')).find(({ content }) => content === '十佳')
    return String(list?.items).match(/(?<=-w)\d+/g)
  }
  await expect.poll(order).toEqual(['3', '0', '2'])
  await back(app)
  await expect(app.getByTestId('rank-card')).toContainText('3')
})

test('a filter narrows the works to pick until it is taken off', async ({ app, server }) => {
  await open(app, server, 'filters', 4)
  await app.getByTestId('rank-card').click()
  const openPicker = () => app.getByTestId('manage-add').last().click()
  await openPicker()
  const works = app.getByTestId('local-item')
  await expect(works).toHaveCount(4)
  await works.filter({ hasText: '书4' }).click()
  const filter = async () => {
    await app.getByTestId('local-filter').click()
    await app.getByTestId('filter-label').getByText(NAMES[0]).click()
    await app.getByTestId('record-filter-save').click()
    await expect(app.getByTestId('local-filter-bar')).toContainText(NAMES[0])
    await expect(works).toHaveCount(2)
  }
  await filter()
  await app.getByTestId('local-filter-clear').click()
  await expect(works).toHaveCount(4)
  await filter()
  await app.getByTestId('local-confirm').click()
  await expect(app.getByTestId('rank-work')).toContainText(['书4', '书1', '书2'])
  await openPicker()
  await expect(works).toHaveCount(4)
  await expect(app.getByTestId('local-filter-bar')).toHaveCount(0)
})

test('what is added to a long list is seen', async ({ app, server }) => {
  const grant = await enter(server, 'added')
  const id = (name: string) => rowId(grant, name)
  const label_info = JSON.stringify([{ id: id('label'), label: '', content: NAMES[0] }])
  await addRecord(server, grant, {
    user_items: Array.from({ length: 30 }, (_, i) => ({
      id: id(`w${i}`),
      type: 1,
      title: ['新书甲', '新书乙'][i] ?? `书${i + 1}`,
      created_at: 1000 - i,
      label_info: i < 2 ? '[]' : label_info,
    })),
    user_labels: [
      { id: id('label'), content: NAMES[0], options: '{"type":"item"}', created_at: 1 },
      ...Array.from({ length: 20 }, (_, i) => ({
        id: id(`r${i}`),
        content: `清单${i + 1}`,
        options: '{"type":"ranking"}',
        created_at: 100 - i,
      })),
    ],
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'added')
  await app.getByTestId('tab-Person').click()
  await app.getByTestId('person-labels').click()
  await expect(app.getByTestId('rank-card').first()).toBeVisible()
  await app.getByTestId('labels-edit').click()
  const names = app.getByTestId('name-row')
  await names.filter({ hasText: '清单20' }).scrollIntoViewIfNeeded()
  await expect(names.first()).not.toBeInViewport()
  await app.getByTestId('manage-add').click()
  await app.getByTestId('prompt-input').fill('新清单')
  await app.getByTestId('prompt-confirm').click()
  await expect(names.first()).toHaveText('新清单')
  await expect(names.first()).toBeInViewport()
  await back(app)
  await expect(app.getByTestId('rank-card').filter({ hasText: '新清单' })).toBeInViewport()

  await app.getByTestId('head-tab-label').click()
  await app.getByTestId('label-card').click()
  const works = app.getByTestId('label-work')
  const add = async (title: string) => {
    await app.getByTestId('label-works').getByTestId('manage-add').click()
    await app.getByTestId('local-item').filter({ hasText: title }).click()
    await app.getByTestId('local-confirm').click()
    await expect(works.filter({ hasText: title })).toBeInViewport()
  }
  await add('新书甲')
  await app.getByTestId('label-work-list').evaluate((list) => {
    list.scrollTop = 900
  })
  await expect(works.filter({ hasText: '新书甲' })).not.toBeInViewport()
  await add('新书乙')
})
