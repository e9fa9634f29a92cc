/*
 * Checks the two sides of the community tab: the notes of followed people, and the accounts and
 * posts of Discover. Requests are aborted or held by routes, to see what the app shows meanwhile
 * and how it recovers once the route is gone. Discover shows a guide until an account is followed
 * and the guide is left, and its feed after that. Each test has its own users, so follows of one
 * do not show in another.
 */
import type { Page } from '@playwright/test'
import { addRecord, enter, post, rowId, signIn, signOut } from './accounts.js'
import { expect, IN_PLACE, type Server, test } from './app.js'

test.use({ outside: 'stand-in', people: 'some' })

const DAY = 24 * 60 * 60_000

/** The Discover tab as a new user finds it. */
async function openDiscover(app: Page, server: Server, email: string) {
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await app.getByTestId('tab-Community').click()
  await app.getByTestId('head-tab-discover').click()
  // A locator looks for its element at each use, so this works even if the guide can't be loaded
  // yet, as in the test without a network.
  return app.getByTestId('discover-guide')
}

test('the notes of a followed person come page by page', async ({ app, server }) => {
  const writer = await enter(server, 'writer')
  const reader = await enter(server, 'reader')
  const work = { id: rowId(writer, 'w'), did: 'book', title: '三体', type: 1, created_at: 1 }
  // Note n is n days old, so number 0 is the newest and number 2 reads 2 天前. All were updated just
  // now, so an order or a date taken from the update would show.
  const notes = Array.from({ length: 45 }, (_, n) => ({
    id: rowId(writer, n),
    user_item_id: work.id,
    content: `第 ${n} 条`,
    label_info: '[]',
    created_at: Date.now() - n * DAY,
    // As for imported notes, and those whose text was corrected.
    updated_at: Date.now(),
  }))
  await addRecord(server, writer, { user_items: [work], feeds: notes })
  // The token is the reader's, the id in the path the writer's: the reader follows the writer.
  await post(server, `user/follow/${writer.properties.id}`, {}, reader.access_token)

  await app.getByTestId('tab-Community').click()
  await expect(app.getByTestId('community')).toContainText('登录后即可同步你的记录')
  await app.getByTestId('sign-in-tip').click()
  // Set before signing in, so that the very first request for the timeline fails.
  await app.route('**/api/feeds/timeline*', (route) => route.abort())
  await signIn(app, server, 'reader')
  const list = app.getByTestId('follow-timeline')
  await expect(list).toContainText('加载失败，请重试')
  await app.unroute('**/api/feeds/timeline*')
  // Without a network at first, the next sight is another try.
  await app.getByTestId('tab-Home').click()
  await app.getByTestId('tab-Community').click()
  const seen = new Set<string>()
  await expect(list).toContainText('第 0 条')
  await expect(list.getByTestId(`feed-${rowId(writer, 2)}`)).toContainText('2 天前')
  // Just one request fails, somewhere on the way down; the loop below has to get past it with the
  // retry button.
  await app.route('**/api/feeds/timeline*', (route) => route.abort(), { times: 1 })
  const retry = list.getByTestId('list-retry')
  // Each round reads the rows on hand and scrolls by 500, until the end of the list is in view.
  // Reading comes first, since rows that have scrolled away may be gone from the document. A note
  // seen in several rounds counts once in the set.
  await expect(async () => {
    // It may have gone since.
    if (await retry.isVisible()) await retry.click({ timeout: 1000 })
    for (const text of (await list.textContent())?.match(/第 \d+ 条/g) ?? []) seen.add(text)
    await list.evaluate((view) => view.scrollBy(0, 500))
    await expect(list.getByTestId('list-end')).toBeInViewport({ timeout: 100 })
  }).toPass({ intervals: [50] })
  // All 45 notes were seen, and none besides them.
  expect(seen).toEqual(new Set(notes.map(({ content }) => content)))

  // A tap on the tab that is already open leads back to the top of the list.
  await app.getByTestId('tab-Community').click()
  await expect(list.getByText('第 0 条')).toBeInViewport()
})

test('accounts are followed in the guide, read, and left again', async ({ app, server }) => {
  const guide = await openDiscover(app, server, 'guide')
  const follows = guide.getByTestId(/^follow-/)
  // The eleven accounts, and the first ones again.
  for (const count of [5, 5, 1]) {
    await expect(follows).toHaveCount(count)
    await guide.getByTestId('guide-shuffle').click(IN_PLACE)
  }
  await expect(follows).toHaveCount(5)
  // With nothing followed the guide can't be left, and a message says why.
  await guide.getByTestId('guide-enter').click(IN_PLACE)
  await expect(app.getByText('请先关注至少一个账号')).toBeVisible()
  // Kept to find the same account later in the list of accounts, where its row has this id with an
  // ending.
  const second = await guide
    .getByTestId(/^account-/)
    .nth(1)
    .getAttribute('data-testid')
  await follows.first().click(IN_PLACE)
  await follows.nth(1).click(IN_PLACE)
  await guide.getByTestId('guide-enter').click(IN_PLACE)
  const posts = app.getByTestId('discover-feed').getByTestId(/^post-/)
  await expect(posts.first()).toBeVisible()

  await app.getByTestId('manage-accounts').click()
  const accounts = app.getByTestId('accounts')
  await accounts.getByTestId(`${second}-open`).click()
  const account = app.getByTestId('platform-account')
  // The id of one post is remembered: it has to be in the feed while its account is followed, and
  // gone from it afterwards.
  const left = await account
    .getByTestId(/^post-/)
    .first()
    .getAttribute('data-testid')
  await expect(app.getByTestId('discover-feed').getByTestId(left ?? '')).toHaveCount(1)
  await account.getByRole('button', { name: /^取消关注/ }).click()
  await expect(account.getByRole('button', { name: /^\+关注/ })).toBeVisible()
  await account.getByTestId('header-back').click()
  // Two accounts were followed and one was left, so one remains and the feed still has posts.
  await expect(accounts.getByRole('button', { name: /^取消关注/ })).toHaveCount(1)
  await accounts.getByTestId('header-back').click()
  await expect(posts.first()).toBeVisible()
  await expect(app.getByTestId('discover-feed').getByTestId(left ?? '')).toHaveCount(0)

  await app.reload()
  await app.getByTestId('tab-Community').click()
  await app.getByTestId('head-tab-discover').click()
  await expect(posts.first()).toBeVisible()
})

test('without a network Discover offers another try, and a follow goes back', async ({
  app,
  server,
}) => {
  await app.route('**/api/platform/accounts*', (route) => route.abort())
  const guide = await openDiscover(app, server, 'offline')
  await expect(app.getByTestId('load-again')).toBeVisible()
  await app.unroute('**/api/platform/accounts*')
  // Leaving the tab and coming back is another try, now with the route gone.
  await app.getByTestId('tab-Home').click()
  await app.getByTestId('tab-Community').click()

  const follow = guide.getByTestId(/^follow-/).first()
  const asked: string[] = []
  let fail = () => {}
  // Holds the request open until fail is called, so that the state in between can be seen. The
  // empty function before it only gives the variable a value until the promise sets the real one.
  const stalled = new Promise<void>((resolve) => {
    fail = resolve
  })
  await app.route('**/api/platform/follows*', async (route) => {
    asked.push(route.request().postData() ?? '')
    await stalled
    await route.abort()
  })
  await expect(follow).toHaveText('+关注')
  // The button changes at once, while the request still hangs, and the second click sends nothing:
  // one request is counted at the end. Once that one fails, the button goes back.
  await follow.dblclick(IN_PLACE)
  await expect(follow).toHaveText('取消关注')
  fail()
  await expect(follow).toHaveText('+关注')
  expect(asked).toHaveLength(1)
})

test('another user finds nothing of the one before', async ({ app, server }) => {
  const guide = await openDiscover(app, server, 'first')
  await guide
    .getByTestId(/^follow-/)
    .first()
    .click(IN_PLACE)
  await guide.getByTestId('guide-enter').click(IN_PLACE)
  await expect(app.getByTestId('manage-accounts')).toBeVisible()
  await signOut(app)
  await signIn(app, server, 'second')
  await app.getByTestId('tab-Community').click()
  await app.getByTestId('head-tab-discover').click()
  // All five accounts offer to be followed and the feed's button is missing, so the second user
  // starts with the guide.
  await expect(guide.getByRole('button', { name: /^\+关注/ })).toHaveCount(5)
  await expect(app.getByTestId('manage-accounts')).toHaveCount(0)
})
