import type { Page } from '@playwright/test'
import { addRecord, enter, post, rowId, signIn } from './accounts.js'
import { expect, holdUp, IN_PLACE, loseAnswer, type Server, test } from './app.js'

test.use({ outside: 'stand-in', people: 'some' })

/** The Lists tab of the community. */
async function openLists(app: Page, server: Server, email: string) {
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await app.getByTestId('tab-Community').click()
  await app.getByTestId('head-tab-sharedList').click()
  return app.getByTestId('shared-lists')
}

const back = (app: Page, screen: string) =>
  app.getByTestId(screen).getByTestId('header-back').click()

test('a ranking gives a work to the record and becomes an own list, once', async ({
  app,
  server,
}) => {
  const lists = await openLists(app, server, 'reader')
  await expect(lists).toContainText('还没有共享榜单')
  await expect(lists.getByTestId('public-rank')).toHaveCount(6)
  await lists.getByRole('button', { name: '一生要读的中文小说' }).click(IN_PLACE)

  const work = app.getByTestId('ranked-work-open').first()
  await expect(work).toHaveAccessibleName('活着, 加入你的记录')
  await work.click()
  await app.getByTestId('preview-todo').click()
  await app.getByTestId('record-confirm').click()
  await expect(work).toHaveAccessibleName('活着, 已在你的记录中')

  const copies: string[] = []
  app.on('request', (request) => {
    if (request.url().includes('/from-public')) copies.push(request.url())
  })
  const star = app.getByTestId('rank-star')
  await expect(star).toHaveAccessibleName('变为我的榜单')
  await star.dblclick()
  const title = app.getByTestId('shared-list-title')
  await expect(title).toHaveText('一生要读的中文小说')
  await back(app, 'shared-list')
  await expect(star).toHaveAccessibleName('查看我的榜单')
  await star.click()
  await expect(title).toBeVisible()
  expect(copies).toHaveLength(1)

  await back(app, 'shared-list')
  await back(app, 'rank-detail')
  const row = lists.getByTestId('shared-list-row')
  await expect(row).toHaveText(/^一生要读的中文小说1人加入.*0\/12$/)

  // Its new name is there before the server tells it.
  await row.click(IN_PLACE)
  await app.getByTestId('shared-list-edit').click()
  await app.getByTestId('shared-list-name').fill('慢慢读')
  await app.getByTestId('shared-list-save').click()
  await expect(title).toHaveText('慢慢读')
  const tell = await holdUp(app, '**/api/shared-lists?*')
  await back(app, 'shared-list')
  await expect(row).toContainText('慢慢读')
  tell()
  await expect(row).toHaveText(/^慢慢读1人加入.*0\/12$/)
})

test('a code leads to the list of somebody else, or says why not', async ({ app, server }) => {
  const lists = await openLists(app, server, 'joiner')
  const join = async (code: string) => {
    await lists.getByTestId('shared-list-new').click(IN_PLACE)
    await app.getByTestId('action-sheet-option-1').click()
    await app.getByTestId('prompt-input').fill(code)
    await app.getByTestId('prompt-confirm').click()
    await expect(app.getByTestId('prompt')).toHaveCount(0)
  }
  for (const [code, answer] of [
    ['260802', '该榜单暂未开放加入'],
    ['260803', '成员已满（上限 20 人）'],
    ['260804', '口令已过期，请向创建者索取新口令'],
    ['1', '加入失败，请检查口令'],
  ] as const) {
    await join(code)
    await expect(app.getByText(answer)).toBeVisible()
  }
  await join('260801')
  await expect(app.getByText('加入成功')).toBeVisible()
  const title = await app.getByTestId('shared-list-title').textContent()
  await back(app, 'shared-list')
  const row = lists.getByTestId('shared-list-row')
  await expect(row).toContainText(title ?? '')
  await expect(row).toContainText(/0\/\d+$/)

  await app.route('**/api/shared-lists*', (route) => route.abort())
  await app.getByTestId('tab-Home').click()
  await app.getByTestId('tab-Community').click()
  await expect(lists).toContainText('需要联网查看共享榜单')
  await app.unroute('**/api/shared-lists*')
  await lists.locator('..').getByTestId('list-refresh').press('Enter')
  await expect(row).toContainText(title ?? '')

  // After too many wrong codes the right one is not called wrong.
  const { access_token } = await enter(server, 'joiner')
  for (let tries = 0; tries < 10; tries++) {
    await post(server, 'shared-lists/join', { code: '2' }, access_token)
  }
  await join('260801')
  await expect(app.getByText('口令输错次数过多，请明天再试')).toBeVisible()
})

test('after a visit without a network, one press brings all of the tab', async ({
  app,
  server,
}) => {
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'offline')
  await app.route('**/api/**', (route) => route.abort())
  await app.getByTestId('tab-Community').click()
  await app.getByTestId('head-tab-sharedList').click()
  const lists = app.getByTestId('shared-lists')
  await expect(lists).toContainText('需要联网查看共享榜单')
  await app.unroute('**/api/**')
  await lists.getByTestId('load-again').click(IN_PLACE)
  await expect(lists).toContainText('还没有共享榜单')
  await expect(lists.getByTestId('public-rank')).toHaveCount(6)
})

test('an own list is copied to a shared one after all of it has been sent', async ({
  app,
  server,
}) => {
  const account = await enter(server, 'copier')
  const works = ['甲', '乙', '丙'].map((title, n) => ({
    id: rowId(account, n),
    did: `copied-${n}`,
    title,
    type: 1,
    ...(n === 1 && { etime: 1 }),
    created_at: n,
  }))
  const list = {
    id: rowId(account, 'list'),
    content: '我的清单',
    options: JSON.stringify({ type: 'ranking', img: 'https://covers.example/a.jpg' }),
    items: JSON.stringify([2, 'gone', 1].map((n) => ({ id: rowId(account, n) }))),
    created_at: 1,
  }
  await addRecord(server, account, { user_items: works, user_labels: [list] })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'copier')
  await app.getByTestId('tab-Person').click()
  await app.getByTestId('person-labels').click()
  const choose = async (name: string) => {
    await app.getByTestId('rank-card').click({ button: 'right' })
    await app.getByTestId('action-sheet').getByRole('button', { name }).click()
  }

  const made: string[] = []
  app.on('request', (request) => {
    if (request.method() === 'POST' && request.url().includes('/shared-lists')) {
      made.push(new URL(request.url()).pathname)
    }
  })
  await app.route('**/api/push*', (route) => route.abort())
  await choose('移除封面')
  await expect(app.getByTestId('action-sheet')).toHaveCount(0)
  await choose('复制为共享榜单')
  await expect(app.getByText('创建共享榜单失败，部分记录可能还未同步')).toBeVisible()
  expect(made).toEqual([])
  await app.unroute('**/api/push*')

  await loseAnswer(app, '**/api/shared-lists')
  await choose('复制为共享榜单')
  await expect.poll(() => made.length).toBe(1)
  await expect(app.getByTestId('loading-overlay')).toHaveCount(0)
  await choose('复制为共享榜单')
  const page = app.getByTestId('shared-list')
  await expect(page.getByTestId('shared-list-title')).toHaveText('我的清单')
  await expect(page.getByTestId('shared-list-overall')).toHaveText('1/2')
  await expect(page).toContainText(/丙.*乙/)
  await back(app, 'shared-list')
  await expect(app.getByTestId('rank-card')).toContainText('我的清单')
  await app.getByTestId('header-back').click()
  await app.getByTestId('tab-Community').click()
  await app.getByTestId('head-tab-sharedList').click()
  await expect(app.getByTestId('shared-list-row')).toHaveCount(1)
})

test('a list whose answer comes late or never stands in the tab, once', async ({ app, server }) => {
  const lists = await openLists(app, server, 'maker')
  const rows = lists.getByTestId('shared-list-row')
  const editor = app.getByTestId('shared-list-editor')
  const make = async (name: string) => {
    await lists.getByTestId('shared-list-new').click()
    await app.getByTestId('action-sheet-option-0').click()
    await editor.getByTestId('shared-list-name').fill(name)
    await editor.getByTestId('shared-list-save').click()
  }
  await loseAnswer(app, '**/api/shared-lists')
  await make('甲')
  await expect(app.getByText('创建失败')).toBeVisible()
  await editor.getByTestId('shared-list-save').click()
  await expect(app.getByTestId('shared-list-title')).toHaveText('甲')
  await back(app, 'shared-list')
  await expect(rows).toHaveText(/甲/)

  const answer = await holdUp(app, '**/api/shared-lists')
  await make('乙')
  await back(app, 'shared-list-editor')
  await expect(editor).toHaveCount(0)
  await expect(rows).toHaveCount(1)
  answer()
  await expect(rows).toHaveText([/乙/, /甲/])
})

test('rankings open from the collected ones, from a work and from an account', async ({
  app,
  server,
}) => {
  const lists = await openLists(app, server, 'xiaoman@example.com')
  await expect(lists.getByTestId('public-rank')).toHaveCount(6)
  await app.getByTestId('more-rankings').click()
  await app.getByTestId('rank-row').first().click()
  const ranking = app.getByTestId('rank-detail')
  await expect(ranking).toContainText('一生要读的中文小说')
  await back(app, 'rank-detail')
  await back(app, 'platform-account')

  await app.getByTestId('tab-Person').click()
  await app.getByTestId('person-collected').click()
  await app.getByTestId('collected-rank').filter({ hasText: '一生要读的中文小说' }).click()
  await ranking
    .getByRole('button', { name: /已在你的记录中$/ })
    .first()
    .click()
  await app.getByTestId('item-list').filter({ hasText: '一生要读的中文小说' }).click()
  await expect(ranking).toHaveCount(2)
  await expect(ranking.last()).toBeVisible()
})

test('a ranked series is neither the film nor the book of its number', async ({ app, server }) => {
  const email = 'numbers'
  const me = await enter(server, email)
  const tickets = JSON.stringify({ mediaType: 'movie' })
  const ranked = { title: '绝命毒师', type: 2, mediaType: 'tv' }
  await addRecord(server, me, {
    user_items: [
      { id: rowId(me, 'f'), type: 2, title: '镜子', did: '1396', origin: 'tmdb', tickets },
      { id: rowId(me, 'b'), type: 1, title: '数学', did: '1396', origin: 'wx-read' },
    ],
    user_labels: [
      {
        id: rowId(me, 'r'),
        label: 'rank',
        content: '剧集',
        options: JSON.stringify({ type: 'favorite' }),
        items: JSON.stringify([
          { id: '1396', ...ranked, originList: [{ id: 1396, origin: 'tmdb' }] },
        ]),
      },
    ],
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await app.getByTestId('tab-Person').click()
  await app.getByTestId('person-collected').click()
  await app.getByTestId('collected-rank').filter({ hasText: '0' }).click()
  const work = app.getByTestId('ranked-work-open')
  await expect(work).toHaveAccessibleName('绝命毒师, 加入你的记录')
  await work.click()
  await app.getByTestId('preview-todo').click()
  await app.getByTestId('record-confirm').click()
  await expect(work).toHaveAccessibleName('绝命毒师, 已在你的记录中')
  await work.click()
  await expect(app.getByTestId('item-title')).toHaveText('绝命毒师')
})
