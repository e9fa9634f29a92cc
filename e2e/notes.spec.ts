import { readFileSync } from 'node:fs'
import type { Locator, Page } from '@playwright/test'
import type { SyncAnswer } from '../src/types/sync.js'
import { addRecord, enter, post, rowId, signIn } from './accounts.js'
import { expect, onTop, type Server, test } from './app.js'
import { changeElsewhere, returnToApp } from './other-device.js'

const HOUR = 3600_000

/** Two users with the same book and notes on it; the second one has signed in and looks at them. */
async function openNotes(app: Page, server: Server, place: string): Promise<Locator> {
  const topic = JSON.stringify([{ id: 'reading', label: place, content: '读书笔记' }])
  const now = Date.now()
  for (const name of ['wu', 'lin']) {
    const grant = await enter(server, name)
    const work = { id: rowId(grant, 'w'), did: 'book', title: '三体', type: 1, created_at: 1 }
    const notes = Array.from({ length: 12 }, (_, i) => ({
      id: rowId(grant, `n${i}`),
      user_item_id: work.id,
      content: `${name} 的第 ${i} 条\n笔记`,
      label_info: i < 2 ? topic : '[]',
      feed_type: i === 1 ? 1 : 0,
      created_at: now - i * HOUR,
    }))
    await addRecord(server, grant, { user_items: [work], feeds: notes })
  }
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'lin')
  await app.getByTestId('tab-Person').click()
  await app.getByTestId('person-notes').click()
  return app
    .getByTestId('note-list')
    .locator('[data-testid^=note-][data-testid*="-n"]:not([data-testid$=-open])')
}

test('the own notes are listed and searched', async ({ app, server }) => {
  const cards = await openNotes(app, server, 'list')
  await expect(cards.first()).toContainText('三体')
  const search = app.getByTestId('note-search')
  await search.fill('第 1')
  await search.press('Enter')
  await expect(cards).toHaveCount(3)
  await expect(cards.filter({ hasText: '第 1 条笔记' })).toContainText(' · 仅自己可见')
  await app.getByTestId('note-search-clear').click()
  await expect(cards.filter({ hasText: '第 0 条笔记' })).toBeVisible()

  // The page stays open for days.
  await expect(cards.filter({ hasText: '第 2 条笔记' })).toContainText('2 小时前')
  await app.clock.setFixedTime(Date.now() + 72 * HOUR)
  await returnToApp(app)
  await expect(cards.filter({ hasText: '第 2 条笔记' })).toContainText('3 天前')
})

test('an own note is changed and deleted on its page', async ({ app, server }) => {
  const cards = await openNotes(app, server, 'own')
  const note = cards.filter({ hasText: '第 0 条' })
  const options = app.getByTestId(/^action-sheet-option/)
  await note.getByTestId(/-open$/).click()
  await app.getByTestId('note-page-edit').click()
  await options.first().click()
  const text = app.frameLocator('[data-testid="note-editor"]').getByTestId('note-text')
  await expect(text).toContainText('第 0 条')
  await text.press('End')
  await app.keyboard.type('，改过')
  await app.getByTestId('note-send').click()
  await expect(app.getByTestId('note-page')).toContainText('改过')
  await app.getByTestId('note-page-edit').click()
  await options.last().click()
  await app.getByTestId('alert-confirm').click()
  await expect(app.getByTestId('note-page')).toHaveCount(0)
  await expect(note).toHaveCount(0)
  await expect(cards.filter({ hasText: '第 1 条' })).toBeVisible()
})

test('a corrected note takes nothing back that another device has changed, be its work gone', async ({
  app,
  server,
}) => {
  const email = 'typo'
  const grant = await enter(server, email)
  const { access_token, properties } = grant
  const label = (name: string) => ({ id: rowId(grant, name), label: '', content: name })
  const note = {
    id: rowId(grant, 'n'),
    user_item_id: rowId(grant, 'gone'),
    content: '错字',
    content_json: '"<p>错字</p>"',
    label_info: JSON.stringify([label('a')]),
    created_at: 1,
  }
  await addRecord(server, grant, { feeds: [note] })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await app.getByTestId('tab-Person').click()
  await app.getByTestId('person-notes').click()
  await app.getByTestId(`note-${note.id}-open`).click()
  await app.getByTestId('note-page-edit').click()
  await app.getByTestId('action-sheet-option-0').click()
  const text = app.frameLocator('[data-testid="note-editor"]').getByTestId('note-text')
  await expect(text).toHaveText('错字')

  const pull = async () => {
    const request = { owner: properties.id, since: 0 }
    const { data } = await post<{ data: SyncAnswer }>(server, 'sync', request, access_token)
    return data
  }
  const change = {
    id: note.id,
    feed_type: 1,
    label_info: JSON.stringify([label('a'), label('b')]),
  }
  const push = { owner: properties.id, id: 'second', created: {}, deleted: {} }
  await post(
    server,
    'push',
    { ...push, since: (await pull()).time, updated: { feeds: [change] } },
    access_token,
  )
  await text.press('End')
  await app.keyboard.type('改')
  await app.getByTestId('note-send').click()
  await expect(app.getByTestId('note-input')).toHaveCount(0)
  await expect
    .poll(async () => (await pull()).rows.feeds)
    .toMatchObject([{ ...change, content: '错字改', content_json: '"<p>错字改</p>"' }])
})

test('what is written in a note that another device has deleted meanwhile becomes a new one', async ({
  app,
  server,
}) => {
  const email = 'deleted'
  const grant = await enter(server, email)
  const note = rowId(grant, 'n')
  await addRecord(server, grant, {
    user_items: [{ id: rowId(grant, 'w'), title: '三体', type: 1, created_at: 1 }],
    feeds: [{ id: note, user_item_id: rowId(grant, 'w'), content: '旧的话', created_at: 1 }],
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await app.getByTestId('tab-Person').click()
  await app.getByTestId('person-notes').click()
  await app.getByTestId(`note-${note}-open`).click()
  await app.getByTestId('note-page-edit').click()
  await app.getByTestId('action-sheet-option-0').click()
  const text = app.frameLocator('[data-testid="note-editor"]').getByTestId('note-text')
  await text.press('End')
  await app.keyboard.type('，新的话')
  await changeElsewhere(server, email, {}, { feeds: [note] })
  const pulled = app.waitForResponse('**/api/sync')
  await returnToApp(app)
  await pulled
  await expect(app.getByTestId(`note-${note}-open`)).toHaveCount(0)
  await app.getByTestId('note-send').click()
  await expect(app.getByTestId('note-input')).toHaveCount(0)
  await onTop(app, 'header-back').click()
  await expect(app.getByTestId('note-list')).toContainText('旧的话，新的话')
})

test('a topic leads to the notes of everyone, which can be liked', async ({ app, server }) => {
  const cards = await openNotes(app, server, 'topic')
  await cards.filter({ hasText: '第 0 条笔记' }).getByTestId('topic-reading').click()
  const works = app.getByTestId('topic-own').getByTestId('note-work')
  await expect(works).toHaveText(['三体', '三体'])
  const email = 'lin'
  const work = rowId(await enter(server, email), 'w')
  await changeElsewhere(server, email, { user_items: [{ id: work, title: '流浪地球' }] })
  await returnToApp(app)
  await expect(works).toHaveText(['流浪地球', '流浪地球'])
  await expect(cards.first()).toContainText('流浪地球')
  await app.getByTestId('topic-switch').click()
  const all = app.getByTestId('topic-everyone')
  await expect(all.getByTestId('note-like')).toHaveText(['0', '0'])

  const foreign = all.locator('[data-testid^=feed-]').filter({ hasText: 'wu 的第 0 条' })
  const like = foreign.getByTestId('note-like')
  await app.route('**/like', (route) => route.abort())
  await like.click()
  await expect(like).toHaveAttribute('aria-pressed', 'false')
  await expect(like).toHaveText('0')
  await app.unroute('**/like')
  const answered = app.waitForResponse('**/like')
  await like.click()
  await expect(like).toHaveText('1')
  expect((await answered).status()).toBe(200)
  await app.getByTestId('topic-switch').click()
  await app.getByTestId('topic-switch').click()
  await expect(like).toHaveText('1')
  // The server lists it until the next sync.
  const own = all.locator('[data-testid^=feed-]').filter({ hasText: 'lin 的第 0 条' })
  await own.getByTestId(/-open$/).click()
  await app.getByTestId('note-page-edit').click()
  await app.getByTestId('action-sheet-option-1').click()
  await app.getByTestId('alert-confirm').click()
  await expect(app.getByTestId('note-page')).toHaveCount(0)
  await expect(own).toHaveCount(0)
  // The user keeps the same work.
  await foreign.getByTestId('note-work').click()
  await expect(app.getByTestId('item-title')).toHaveText('流浪地球')
})

test('nothing in a note runs or gets out of its place', async ({ page }) => {
  await page.goto('/#showcase')
  await page.getByTestId('showcase-notes').click()
  const asked: string[] = []
  page.on('request', (request) => asked.push(request.url()))
  await page.evaluate(() => Object.assign(window, { harmed: 0 }))
  await page.getByTestId('note-html').fill(`
    <script>harmed++</script><script src="https://evil.example/a.js"></script>
    <img src="x" onerror="harmed++"><img src="https://evil.example/1.png" onerror="harmed++">
    <svg onload="harmed++"><script>harmed++</script></svg>
    <p onclick="harmed++" style="position:fixed;inset:0;background:url(https://evil.example/bg.png)">cover</p>
    <a href="javascript:harmed++">plain</a> <a href="https://example.com/?a=1">link</a>
    <iframe srcdoc="<script>parent.harmed++;top.location='https://evil.example'</script><p>framed</p>"></iframe>
    <style>body{display:none}</style></div></div><form action="https://evil.example"><button>send</button></form>
    <p>the end`)
  const note = page.getByTestId('note-content')
  await expect(note).toContainText('the end')
  await expect(note.locator('iframe')).toHaveCount(0)
  await note.getByTestId('note-page-show').click()
  await expect(note.frameLocator('iframe').getByText('framed')).toBeVisible()
  await note.getByText('cover').click()
  await note.getByText('plain').click()
  await expect(note.getByTestId('note-link')).toHaveText('link')
  const cover = await note.getByText('cover').boundingBox()
  expect(cover?.height).toBeLessThan(40)
  expect(await page.evaluate('harmed')).toBe(0)
  expect(asked.filter((url) => /evil\.example\/(a\.js|bg)/.test(url))).toEqual([])
  expect(new URL(page.url()).hash).toBe('#showcase')
})

test('uploaded pictures are found where the server is now', async ({ app, server }) => {
  const grant = await enter(server, 'moved')
  const key = 'feed/moved_0ab1c.png'
  const { data } = await (
    await fetch(`${server.address}/api/oss/sts`, { headers: { Authorization: grant.access_token } })
  ).json()
  const headers = { Authorization: data.securityToken, 'Content-Type': 'image/png' }
  const body = readFileSync('assets/img/channel/kindle.png')
  await fetch(`${data.endpoint}/${key}`, { method: 'PUT', headers, body })
  const before = `http://localhost:9/storage/${key}`
  const content_json = JSON.stringify(`<p>旧图</p><img src="${before}">`)
  const work = {
    id: rowId(grant, 'w'),
    title: '三体',
    type: 1,
    created_at: 1,
    custom_image: before,
  }
  const note = { id: rowId(grant, 'n'), user_item_id: work.id, content: '旧图', content_json }
  await addRecord(server, grant, { user_items: [work], feeds: [{ ...note, created_at: 2 }] })

  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'moved')
  const isShown = (picture: Locator) =>
    expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(96)
  await isShown(app.getByTestId('home-list-item').locator('img').first())
  await app.getByTestId('tab-Person').click()
  await app.getByTestId('person-notes').click()
  const card = app.getByTestId('note-list').getByTestId(`note-${note.id}`)
  await isShown(card.locator('img').last())
  await card.getByTestId(/-open$/).click()
  await isShown(app.getByTestId('note-content').locator('img'))
  await app.getByTestId('note-page-edit').click()
  await app
    .getByTestId(/^action-sheet-option/)
    .first()
    .click()
  await isShown(app.frameLocator('[data-testid="note-editor"]').locator('img'))
})
