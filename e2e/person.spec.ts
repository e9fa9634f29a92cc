import type { Page } from '@playwright/test'
import { addRecord, enter, post, rowId, signIn, signOut } from './accounts.js'
import { expect, openSetting, type Server, test, toast } from './app.js'

const NOW = Date.UTC(2026, 2, 1)

/** An account whose record was kept on another device. */
async function accountWithRecord(server: Server, email: string, nickname: string) {
  const grant = await enter(server, email)
  await post(server, 'user/nickname', { nickname }, grant.access_token)
  const work = { title: '红楼梦', created_at: NOW }
  await addRecord(server, grant, {
    user_items: [
      { ...work, id: `${nickname}-1`, type: 1, stime: NOW, etime: NOW },
      { ...work, id: `${nickname}-2`, type: 1, stime: NOW, etime: NOW },
      { ...work, id: `${nickname}-3`, type: 2 },
    ],
  })
}

const count = (app: Page, cell: string) => app.getByTestId(`statistic-${cell}`)

test('the numbers of a record come with its owner and leave with them', async ({ app, server }) => {
  await accountWithRecord(server, 'lin', 'linxia')
  const profile = { statistic: '{"followee":3,"follower":12}', nickname: '' }
  await app.route('**/api/users/*', (route) =>
    route.fulfill({ json: { code: 200, data: profile } }),
  )
  await app.getByTestId('tab-Person').click()
  await app.getByTestId('person-name').click()
  await signIn(app, server, 'lin')
  await app.getByTestId('tab-Person').click()
  await expect(app.getByTestId('person-name')).toHaveText('linxia')
  await expect(app.getByTestId('person-following')).toHaveText('关注 3')
  await expect(app.getByTestId('person-followers')).toHaveText('被关注 12')
  await expect(count(app, 'book-done')).toHaveText('已读2')
  await expect(count(app, 'movie-todo')).toHaveText('想看1')
  // Another device changes the name.
  profile.nickname = 'linxia 2'
  await app.getByTestId('tab-Home').click()
  await app.getByTestId('tab-Person').click()
  await expect(app.getByTestId('person-name')).toHaveText('linxia 2')

  await signOut(app)
  await expect(app.getByTestId('sign-in')).toBeVisible()
  await app.reload()
  await app.getByTestId('tab-Person').click()
  await expect(app.getByTestId('person-name')).toHaveText('请先登录')
  await expect(app.getByTestId('person')).not.toContainText('linxia')
  await expect(app.getByTestId('statistics')).not.toContainText(/[1-9]/)
  await expect(app.getByTestId('year')).toHaveAccessibleName(/点亮 0 天, 已读 0, 已看 0$/)
  await app.getByTestId('person-settings').click()
  await expect(app.getByTestId('setting-session')).toHaveText('登录')
  await app.goBack()

  await app.getByTestId('person-avatar').click()
  await signIn(app, server, 'somebody.else')
  await app.getByTestId('tab-Person').click()
  await expect(app.getByTestId('person-name')).not.toHaveText('请先登录')
  await expect(count(app, 'book-done')).toHaveText('已读0')
})

test('this year stands in dots, also after midnight', async ({ app, server }) => {
  const grant = await enter(server, 'year')
  const work = (name: string, type: number, day: string) => {
    const time = Date.parse(`${day}T12:00+08:00`)
    return { id: rowId(grant, name), title: name, type, created_at: time, stime: time, etime: time }
  }
  await addRecord(server, grant, {
    user_items: [
      work('novel', 1, '2025-03-01'),
      work('film', 2, '2025-03-01'),
      work('diary', 1, '2025-12-31'),
      work('calendar', 1, '2026-01-01'),
    ],
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'year')
  await app.clock.install({ time: new Date('2025-12-31T23:59:00+08:00') })
  await app.reload()
  await app.getByTestId('tab-Person').click()
  const year = app.getByTestId('year')
  await expect(year).toHaveAccessibleName('2025 年度足迹, 点亮 2 天, 已读 2, 已看 1')
  // Every day that passed without a work is one path, and each kind of other days another.
  await expect(year.locator('path')).toHaveCount(3)
  await app.clock.runFor(60_000)
  await expect(year).toHaveAccessibleName('2026 年度足迹, 点亮 1 天, 已读 1, 已看 0')

  // In a low window it leaves its room to the list.
  await app.setViewportSize({ width: 390, height: 500 })
  await app.mouse.move(195, 300)
  await app.mouse.wheel(0, 400)
  await expect(year).not.toBeInViewport({ ratio: 0.9 })
})

test('About opens each document, and the way to the maker', async ({ app }) => {
  await app.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await openSetting(app, 'about')
  await expect(app.getByTestId('about-version')).toHaveText(/^v\d+\.\d+\.\d+$/)
  for (const kind of ['agreement', 'privacy']) {
    await app.getByTestId(`about-${kind}`).click()
    await expect(app.getByTestId(`policy-${kind}`)).toBeVisible()
    await app.getByTestId('policy-document-confirm').click()
    await expect(app.getByTestId('policy-document')).toHaveCount(0)
  }
  await app.getByTestId('about-software').click()
  await expect(app.getByTestId('software')).toContainText('react-native')
  await app.keyboard.press('Escape')
  await expect(app.getByTestId('software')).toHaveCount(0)

  await app.getByTestId('about-contact').click()
  await app.getByTestId('feedback-copy').click()
  await toast(app, '已复制到剪贴板')
  expect(await app.evaluate(() => navigator.clipboard.readText())).toBe('help@nomra.example')
  await app.goBack()
  await expect(app.getByTestId('about')).toBeVisible()
})
