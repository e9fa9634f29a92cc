import type { Page } from '@playwright/test'
import type { PushRequest, SyncAnswer, SyncRow } from '../src/types/sync.js'
import { addRecord, endSignIn, enter, post, rowId, signIn } from './accounts.js'
import { expect, holdUp, IN_PLACE, onTop, type Server, test } from './app.js'
import { changeElsewhere, returnToApp } from './other-device.js'

test.use({ outside: 'stand-in' })

const work = (app: Page, title: string) =>
  app.getByTestId('home-list-item').filter({ hasText: title })

/** Signs in to an account that has a book, a label, a list and a channel. */
async function enterWithLabels(
  app: Page,
  server: Server,
  email: string,
  others: (id: (name: string) => string) => SyncRow[] = () => [],
) {
  const grant = await enter(server, email)
  const id = (name: string) => rowId(grant, name)
  const created_at = Date.now()
  await addRecord(server, grant, {
    user_items: [{ id: id('book'), title: '围城', type: 1, thumb: 40, created_at }, ...others(id)],
    user_labels: [
      { id: id('label'), content: '科幻', options: '{"type":"item"}', created_at },
      { id: id('list'), content: '年度最佳', options: '{"type":"ranking"}', created_at },
      {
        id: id('channel'),
        content: '床头',
        options: '{"type":"channel","source":"paper","relativeTypes":[1]}',
        created_at,
      },
    ],
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await expect(work(app, '围城')).toBeVisible()
  return id
}

async function findBook(app: Page, title: string) {
  await app.getByTestId('tab-search').click()
  await app.getByTestId('search-input').fill(title)
  await app.getByTestId('search-input').press('Enter')
  await app.getByTestId('search-hit').filter({ hasText: title }).first().click()
}

const tapStar = (app: Page, star: number) =>
  onTop(app, 'record-rating').click({ position: { x: star * 44 - 22, y: 22 } })

test('a hit becomes a record with all that was chosen', async ({ app, server }) => {
  const id = await enterWithLabels(app, server, 'adds')
  await findBook(app, '活着')
  await app.getByTestId('preview-done').click()
  await app.getByTestId('record-confirm').click()
  await expect(app.getByText('请选择日期')).toBeVisible()

  await app.getByTestId('record-etime').click()
  await app.getByTestId('picker-confirm').click()
  await tapStar(app, 4)
  await app.getByTestId('record-labels').click()
  await app.getByTestId(`label-${id('label')}`).click()
  await app.getByTestId('label-confirm').click()
  await app.getByTestId('record-lists').click()
  await app.getByTestId(`label-${id('list')}`).click()
  await app.getByTestId('label-confirm').click()
  await app.getByTestId('record-channels').click()
  await app.getByTestId(`channel-${id('channel')}`).click()
  await app.getByTestId('channel-confirm').click()
  await expect(app.getByTestId('record-form')).toContainText('床头')
  await app.getByTestId('record-confirm').dblclick()
  await expect(app.getByText('添加成功')).toBeVisible()

  await expect(onTop(app, 'search-own').filter({ hasText: '活着' })).toHaveCount(1)
  await app.reload()
  await expect(work(app, '活着')).toHaveCount(1)
  await expect(work(app, '活着').getByLabel('4 星')).toBeVisible()
  await expect(work(app, '活着')).toContainText('科幻')
})

const labelled = (id: string) => JSON.stringify([{ id, label: '', content: '科幻' }])

async function openSettings(app: Page, title: string) {
  await onTop(app, 'item-title').filter({ hasText: title }).waitFor()
  await onTop(app, 'item-more').click()
  await app.getByTestId('action-sheet-option-0').filter({ hasText: '记录设置' }).click()
}

test('what another device has changed stays when an open form is confirmed', async ({
  app,
  server,
}) => {
  const email = 'elsewhere'
  const id = await enterWithLabels(app, server, email)
  await work(app, '围城').click()
  await openSettings(app, '围城')
  await expect(app.getByTestId('record-labels')).toContainText('无')
  await changeElsewhere(server, email, {
    user_items: [{ id: id('book'), thumb: 20, label_info: labelled(id('label')) }],
  })
  await expect(async () => {
    await returnToApp(app)
    await expect(work(app, '围城')).toContainText('科幻', { timeout: 3000 })
  }).toPass()

  await app.getByTestId('record-lists').click()
  await app.getByTestId(`label-${id('list')}`).click()
  await app.getByTestId('label-confirm').dblclick()
  await app.getByTestId('record-confirm').dblclick()
  await expect(app.getByText('保存成功')).toBeVisible()
  await openSettings(app, '围城')
  await expect(app.getByTestId('record-labels')).toContainText('科幻')
  await expect(app.getByTestId('record-lists')).toContainText('年度最佳')
  await expect(app.getByTestId('record-rating')).toHaveAttribute('aria-valuenow', '2')
})

test('a work that another device has added as well is there once, and its open page goes on', async ({
  app,
  server,
}) => {
  const email = 'both'
  const id = await enterWithLabels(app, server, email)
  const release = await holdUp(app, '**/api/push')
  const pushed = app.waitForRequest('**/api/push')
  await findBook(app, '活着')
  await app.getByTestId('preview-todo').click()
  await app.getByTestId('record-confirm').click()
  await expect(app.getByText('添加成功')).toBeVisible()
  const { created }: PushRequest = (await pushed).postDataJSON()
  const [own] = created.user_items ?? []
  const twin = { ...own, id: id('twin'), thumb: 40 }
  await changeElsewhere(server, email, {}, {}, { user_items: [twin] })

  await onTop(app, 'search-own').filter({ hasText: '活着' }).click()
  const start = onTop(app, 'item-action-start')
  await start.waitFor()
  const stored = async () => {
    const { access_token, properties } = await enter(server, email)
    const request = { owner: properties.id, since: 0 }
    const { data } = await post<{ data: SyncAnswer }>(server, 'sync', request, access_token)
    return data.rows.user_items?.filter(({ did }) => did === own.did)
  }
  // The finger is down while the two become one.
  await start.hover()
  await app.mouse.down()
  release()
  await expect.poll(stored).toMatchObject([{ id: twin.id }])
  await expect(app.getByLabel('4 星').last()).toBeVisible()
  await app.mouse.up()
  await expect.poll(stored).toMatchObject([{ id: twin.id, thumb: 40, stime: expect.any(Number) }])
  await expect(onTop(app, 'item-title').filter({ hasText: '活着' })).toBeVisible()
  await onTop(app, 'header-back').click()
  await expect(onTop(app, 'search-own').filter({ hasText: '活着' })).toHaveCount(1)
  await app.reload()
  await expect(work(app, '活着')).toHaveCount(1)
})

test('a label that another device has made as well stays chosen', async ({ app, server }) => {
  const email = 'both-labels'
  const grant = await enter(server, email)
  const book = { id: rowId(grant, 'book'), title: '围城', type: 1, created_at: 1 }
  await addRecord(server, grant, { user_items: [book] })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await work(app, '围城').click()
  await openSettings(app, '围城')
  await app.getByTestId('record-labels').click()
  const release = await holdUp(app, '**/api/push')
  await app.getByTestId('label-new').click()
  await app.getByTestId('prompt-input').fill('重读')
  await app.getByTestId('prompt-confirm').click()
  const chosen = app.getByTestId(/^chosen-label-/)
  await expect(chosen).toHaveText('重读')
  const twin = { id: rowId(grant, 'twin'), content: '重读', options: '{"type":"item"}' }
  await changeElsewhere(server, email, {}, {}, { user_labels: [twin] })
  release()
  await expect(app.getByTestId(`chosen-label-${twin.id}`)).toBeVisible()
  await app.getByTestId('label-confirm').click()
  await app.getByTestId('record-confirm').click()
  await expect(work(app, '围城')).toContainText('重读')
})

test('a second form leaves the choice of the first alone', async ({ app, server }) => {
  const id = await enterWithLabels(app, server, 'two-forms', (idOf) => [
    { id: idOf('other'), title: '三体', type: 1, label_info: labelled(idOf('label')) },
  ])
  await work(app, '围城').click()
  await openSettings(app, '围城')
  const choose = async (kind: string, choice: string) => {
    await onTop(app, `record-${kind}`).click()
    await onTop(app, choice).click()
  }
  await choose('lists', `label-${id('list')}`)
  await app.getByTestId('label-confirm').click()
  await choose('channels', `channel-${id('channel')}`)
  await app.getByTestId('channel-confirm').click()
  await choose('labels', `label-${id('label')}`)

  // The way from here leads to the form of another work.
  await app.getByTestId('label-manage').click()
  await app.getByTestId('label-card').click(IN_PLACE)
  await app.getByTestId('label-work').click()
  await openSettings(app, '三体')
  await expect(onTop(app, 'record-labels')).toContainText('科幻')
  await expect(onTop(app, 'record-lists')).toContainText('无')
  await onTop(app, 'record-cancel').click()
  await onTop(app, 'header-back').click()
  for (const page of ['label-works', 'label-tab']) {
    await onTop(app, page).waitFor()
    await onTop(app, 'header-back').click()
  }
  await app.getByTestId('label-confirm').click()

  await expect(app.getByTestId('record-labels')).toContainText('科幻')
  await expect(app.getByTestId('record-lists')).toContainText('年度最佳')
  await expect(app.getByTestId('record-channels')).toContainText('床头')
  await app.getByTestId('record-confirm').click()
  await expect(app.getByText('保存成功')).toBeVisible()
  await openSettings(app, '围城')
  await expect(app.getByTestId('record-labels')).toContainText('科幻')
  await expect(app.getByTestId('record-lists')).toContainText('年度最佳')
  await expect(app.getByTestId('record-channels')).toContainText('床头')
})

test('a sign-in that ends while labels are chosen leaves the choice alone', async ({
  app,
  server,
}) => {
  const email = 'ended'
  await enterWithLabels(app, server, email, (idOf) => [
    { id: idOf('other'), title: '三体', type: 1, label_info: labelled(idOf('label')) },
  ])
  await work(app, '三体').click()
  await openSettings(app, '三体')
  await app.getByTestId('record-labels').click()
  const chosen = app.getByTestId(/^chosen-label-/)
  await expect(chosen).toHaveText('科幻')
  await endSignIn(app)
  await app.getByTestId('sign-in-close').click()
  await expect(app.getByTestId('label-confirm')).toBeHidden()
  await onTop(app, 'sign-in-now').click()
  await signIn(app, server, email)
  await expect(chosen).toHaveText('科幻')
  await app.getByTestId('label-confirm').click()
  await expect(app.getByTestId('record-labels')).toContainText('科幻')
})

test('the settings of a record can be changed', async ({ app, server }) => {
  const id = await enterWithLabels(app, server, 'changes')
  const openSettings = async () => {
    await work(app, '围城').click()
    await app.getByTestId('item-more').click()
    await app.getByText('记录设置').click()
  }
  await openSettings()
  await expect(app.getByTestId('record-rating')).toHaveAttribute('aria-valuenow', '4')
  await app.getByTestId('record-rating').press('ArrowRight')
  await app.getByTestId('record-lists').click()
  await app.getByTestId(`label-${id('list')}`).click()
  await app.getByTestId('label-confirm').click()
  await app.getByTestId('record-confirm').click()
  await expect(app.getByText('保存成功')).toBeVisible()

  await app.reload()
  await openSettings()
  await expect(app.getByTestId('record-rating')).toHaveAttribute('aria-valuenow', '5')
  await expect(app.getByTestId('record-lists')).toContainText('年度最佳')
})

test('an add that fails keeps what was chosen', async ({ app, server }) => {
  const id = await enterWithLabels(app, server, 'fails')
  const sync = /\/api\/(sync|push)/
  await app.route(sync, (route) => route.abort())
  await app.reload()
  await expect(app.getByText('同步失败').first()).toBeVisible()
  await findBook(app, '活着')
  await app.getByTestId('preview-todo').click()
  await tapStar(app, 3)
  await app.getByTestId('record-labels').click()
  await app.getByTestId(`label-${id('label')}`).click()
  await app.getByTestId('label-confirm').click()
  await app.getByTestId('record-confirm').click()
  await expect(app.getByText(/添加失败/)).toBeVisible()
  await expect(app.getByTestId('record-labels')).toContainText('科幻')
  await expect(app.getByTestId('record-rating')).toHaveAttribute('aria-valuenow', '3')

  await app.unroute(sync)
  await expect(async () => {
    await app.getByTestId('record-confirm').click({ timeout: 1000 })
    await expect(app.getByTestId('record-form')).toHaveCount(0, { timeout: 3000 })
  }).toPass()
  await expect(onTop(app, 'search-own').filter({ hasText: '活着' })).toHaveCount(1)
})
