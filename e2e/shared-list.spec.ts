/*
 * Tests lists that several accounts share: making and filling them, joining by code, linking one's
 * own records, roles, leaving and deleting. Accounts and their works are written straight to the
 * server, then one or two browser pages act as the people, while plain requests play their other
 * devices. Many tests hold back or abort a chosen request to see what the app shows in the
 * meantime. Within a test the order counts: a request has to be held before the tap that sends it,
 * and the long first test carries the state of its list from one section to the next.
 */
import { readFile } from 'node:fs/promises'
import type { Browser, Locator, Page } from '@playwright/test'
import type { SharedListDetail } from '../src/types/shared-list.js'
import { addRecord, enter, post, rowId, signIn } from './accounts.js'
import { expect, holdUp, openRoute, type Server, test } from './app.js'
import { changeElsewhere, returnToApp } from './other-device.js'

/**
 * The dates decide the state that the tests expect: neither for a work not begun, stime alone for
 * one in progress, both for one that is done. Accounts that are to hold the same work get the same
 * did.
 */
interface Work {
  did: string
  title: string
  type?: number
  stime?: number
  etime?: number
  time_info?: string
}

const STARTED = Date.parse('2026-03-01T04:00:00.000Z')
const ended = { stime: STARTED, etime: STARTED }
/** So many of ten chapters. */
const progress = (step: number) => ({
  stime: STARTED,
  time_info: JSON.stringify([
    {
      stime: new Date(STARTED).toISOString(),
      total: 10,
      unit: '章',
      stepInfo: [{ step, time: new Date(STARTED).toISOString() }],
    },
  ]),
})

/** An account with these works, and a note on the first one. */
async function person(server: Server, email: string, nickname: string, works: Work[]) {
  const grant = await enter(server, email)
  await post(server, 'user/nickname', { nickname }, grant.access_token)
  // The work is spread last and may override the defaults. created_at rises with the index,
  // starting at 1.
  const item = (work: Work, index: number) => ({
    id: rowId(grant, index),
    type: 1,
    origin: 'douban',
    created_at: index + 1,
    ...work,
  })
  // The note hangs on the record with index 0, so works must not be empty. Its line break is
  // deliberate: Playwright's text filters treat it as a space, which is how the note is found
  // below.
  const note = { content: `${nickname}读到\n一半`, created_at: STARTED, feed_time: STARTED }
  await addRecord(server, grant, {
    user_items: works.map(item),
    feeds: [{ id: rowId(grant, 'n'), user_item_id: rowId(grant, 0), ...note }],
  })
  return grant
}

async function start(page: Page, server: Server, email: string): Promise<Page> {
  await page.getByTestId('tab-Person').click()
  await page.getByTestId('person-name').click()
  await signIn(page, server, email)
  return page
}

/**
 * A context of its own has its own storage, so a second account can be signed in beside the first.
 * It also starts without consent to the policy, and the dialog has to be gone before the tabs can
 * be tapped. Whoever calls this closes the context.
 */
async function secondApp(browser: Browser, server: Server, email: string): Promise<Page> {
  const page = await (await browser.newContext({ baseURL: server.address })).newPage()
  await page.goto('/')
  await page.getByTestId('policy-agree').click()
  await page.getByTestId('policy-dialog').waitFor({ state: 'detached' })
  return start(page, server, email)
}

const list = (app: Page) => app.getByTestId('shared-list')
const works = (app: Page) => list(app).getByTestId('shared-list-work')
const work = (app: Page, title: string) => works(app).filter({ hasText: title })
const stateOf = (app: Page, title: string) => work(app, title).getByTestId('shared-list-state')
const back = (screen: Locator) => screen.getByTestId('header-back').click()
const leaveSheet = async (app: Page, sheet: string) => {
  await app.keyboard.press('Escape')
  await expect(app.getByTestId(sheet)).toHaveCount(0)
}

/**
 * Some options ask once more in an alert; confirm answers it.
 */
async function choose(app: Page, option: number, confirm = false): Promise<void> {
  await app.getByTestId(`action-sheet-option-${option}`).click()
  if (confirm) await app.getByTestId('alert-confirm').click()
}

/**
 * Waits until the old screen is gone, as later checks could otherwise find their texts in it.
 * Opening the list anew shows what others have changed since.
 */
const reopen = async (app: Page, listId: string): Promise<void> => {
  await back(list(app))
  await expect(list(app)).toHaveCount(0)
  await openRoute(app.getByTestId('person-name'), 'SharedListDetail', { listId })
}

test('two people fill a list, follow each other in it, and part', async ({
  app,
  browser,
  server,
}) => {
  const titles = ['三体', '活着', '围城', '边城']
  // Spreading false adds nothing, so only the first work, 三体, gets the dates of a finished one.
  const mine = titles.map((title, did) => ({ did: `${did}`, title, ...(did === 0 && ended) }))
  await person(server, 'owner', '阿青', mine)
  const guest = await person(server, 'guest', '小白', [
    { did: '0', title: '三体', ...progress(4) },
    { did: '77', title: '城南旧事' },
  ])

  // The first one makes the list.
  await start(app, server, 'owner')
  await openRoute(app.getByTestId('person-name'), 'SharedListEdit')
  const editor = app.getByTestId('shared-list-editor')
  // The blanks around the name must not reach the title, which is compared without them.
  await app.getByTestId('shared-list-name').fill('  一起读 ')
  await app.getByTestId('shared-list-save').click()
  await expect(list(app).getByTestId('shared-list-title')).toHaveText('一起读')
  await expect(editor).toHaveCount(0)
  await expect(list(app)).toContainText('空空如也')

  // Adds, sorts and removes works.
  await app.getByTestId('shared-list-manage').click()
  await app.getByTestId('manage-add').click()
  for (const title of titles) await app.getByTestId('local-item').filter({ hasText: title }).click()
  await app.getByTestId('local-confirm').click()
  const rows = app.getByTestId('shared-works-row')
  await expect(rows).toHaveText(titles.map((title) => new RegExp(title)))
  // The first click moves 围城 from third place to the top, and 活着 slides under the pointer. If the
  // second click counted, 活着 would end up first, which the order expected below rules out.
  await rows.filter({ hasText: '围城' }).getByTestId('shared-works-top').dblclick()
  await app.getByTestId('manage-save').click()
  await expect(works(app)).toHaveText([/围城/, /三体.*1人完成.*已完成/, /活着/, /边城/])
  await app.getByTestId('shared-list-manage').click()
  await app.getByTestId('manage').click()
  await rows.filter({ hasText: '边城' }).getByTestId('shared-works-select').click()
  await app.getByTestId('manage-delete').click()
  await app.getByTestId('manage-save').click()
  await expect(works(app)).toHaveText([/围城/, /三体/, /活着/])
  // Of the three works left, the owner has finished 三体 alone.
  await expect(app.getByTestId('shared-list-overall')).toHaveText('1/3')

  // Passes on the code, with which the other one joins.
  await app.getByTestId('shared-list-edit').click()
  await expect(app.getByTestId('shared-list-code')).toHaveText(/^\d{6}$/)
  const code = await app.getByTestId('shared-list-code').innerText()
  // Without these permissions the test could not read back what the app has copied.
  await app.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await app.getByTestId('shared-list-invite').click()
  await choose(app, 0)
  await expect
    .poll(() => app.evaluate(() => navigator.clipboard.readText()))
    .toBe(`我在Nomra建了个共享榜单「一起读」，口令 ${code}，一起来记录吧。下载：${server.address}`)
  await back(editor)
  // The guest joins by a plain request, whose answer also yields the id of the list for all that
  // follows.
  const { data } = await post<{ data: { id: string } }>(
    server,
    'shared-lists/join',
    { code },
    guest.access_token,
  )
  const other = await secondApp(browser, server, 'guest')
  await openRoute(other.getByTestId('person-name'), 'SharedListDetail', { listId: data.id })
  await expect(works(other)).toHaveCount(3)
  // The guest's own record of 三体 is in progress, but it counts for nothing here until it is
  // linked.
  await expect(other.getByTestId('shared-list-overall')).toHaveText('0/3')
  // Someone who has just joined can only view, so the button for managing is missing.
  await expect(other.getByTestId('shared-list-manage')).toHaveCount(0)

  // Links a record of the same work.
  await stateOf(other, '三体').click()
  const candidates = other.getByTestId('link-candidate')
  await expect(candidates).toHaveText([/三体/])
  // The search goes beyond the records offered at first: 城 finds 城南旧事, which is not in the list at
  // all.
  await other.getByTestId('link-search').fill('城')
  await expect(candidates).toHaveText([/城南旧事/])
  await other.getByTestId('link-search').fill('没有')
  await expect(other.getByTestId('link-nothing')).toBeVisible()
  await other.getByTestId('link-search-clear').click()
  // The link shows at once, however long the server takes to tell the list anew.
  const detail = new RegExp(`/shared-lists/${data.id}(\\?|$)`)
  // A handler that neither answers nor continues leaves the request open, so the new state can't
  // come from a fresh reading of the list. The end of the pattern spares longer paths such as the
  // mapping.
  await other.route(detail, () => undefined)
  const link = await holdUp(other, '**/mapping')
  await candidates.click()
  // What is being linked is not added besides.
  await expect(other.getByTestId('link-add')).toBeDisabled()
  link()
  await expect(stateOf(other, '三体')).toHaveText('进行中4/10')
  await other.unroute(detail)
  await expect(other.getByTestId('shared-list-overall')).toHaveText('0/3 · 进行中 1')
  // The link points to the record, not to a copy of its progress: a step of 6 written by another
  // device has to show in the list.
  await changeElsewhere(server, 'guest', {
    user_items: [{ id: rowId(guest, 0), ...progress(6) }],
  })
  await returnToApp(other)
  await expect(stateOf(other, '三体')).toHaveText('进行中6/10')

  // A preview that is left links nothing; one from which the work is added does.
  await stateOf(other, '活着').click()
  await other.getByTestId('link-add').click()
  await expect(other.getByTestId('preview-title')).toHaveText('活着')
  await leaveSheet(other, 'preview')
  await expect(stateOf(other, '活着')).toHaveText('')
  await stateOf(other, '活着').click()
  await other.getByTestId('link-add').click()
  await other.getByTestId('preview-todo').click()
  await other.getByTestId('record-confirm').click()
  await expect(stateOf(other, '活着')).toHaveText('未开始')
  // On a work that is linked, the same tap opens a menu instead of the candidates; its second
  // option, once confirmed, takes the link away.
  await stateOf(other, '活着').click()
  await choose(other, 1, true)
  await expect(stateOf(other, '活着')).toHaveText('')

  // Each sees how far the other is, and what they wrote.
  await reopen(app, data.id)
  await app.getByTestId('shared-list-participants').click()
  // The guest has linked 三体, but at 6 of 10 it isn't finished and adds nothing to the first
  // number.
  await expect(app.getByTestId('member-overall')).toHaveText([/阿青创建者1\/3/, /小白0\/3/])
  await leaveSheet(app, 'overall-dialog')
  await work(app, '三体').getByTestId('shared-list-open').click()
  await expect(app.getByTestId('member-progress')).toHaveText([/阿青已完成/, /小白进行中.*6\/10/])
  await app.getByTestId('head-tab-feeds').click()
  const notes = app.getByTestId('item-note')
  // One note from each of the two, since person() writes one for the first work of every account
  // it makes.
  await expect(notes).toHaveCount(2)
  // Opening a note has to close the dialog it was opened from.
  await notes.filter({ hasText: '小白读到 一半' }).getByTestId('item-note-open').click()
  await expect(app.getByTestId('progress-dialog')).toHaveCount(0)
  await expect(app.getByTestId('note-page')).toContainText('小白')
  await back(app.getByTestId('note-page'))
  await work(other, '三体').getByTestId('shared-list-open').click()
  await expect(other.getByTestId('member-progress').first()).toHaveText(/阿青已完成/)
  await leaveSheet(other, 'progress-dialog')

  // An editor manages the works, a viewer does not; whoever is removed finds the list no more.
  await app.getByTestId('shared-list-edit').click()
  await app.getByTestId('shared-list-members-row').click()
  // A locator is looked up again at each use, so this one follows the role through its changes and
  // matches nothing once the member is removed.
  const role = app.getByTestId('list-member').filter({ hasText: '小白' }).getByTestId('member-role')
  await role.click()
  await choose(app, 1)
  await expect(role).toHaveText('可编辑')
  await reopen(other, data.id)
  await expect(other.getByTestId('shared-list-manage')).toBeVisible()
  // The guest goes into managing while still an editor, and the role is taken away only then. That
  // way it is the save that gets refused, after which the button has to disappear as well.
  await other.getByTestId('shared-list-manage').click()
  await role.click()
  await choose(app, 0)
  await expect(role).toHaveText('仅查看')
  await other.getByTestId('manage').click()
  await other.getByTestId('manage-save').click()
  await expect(other.getByText('你当前没有编辑权限')).toBeVisible()
  await expect(other.getByTestId('shared-list-manage')).toHaveCount(0)
  await role.click()
  await choose(app, 2, true)
  await expect(role).toHaveCount(0)
  await back(app.getByTestId('shared-list-members'))
  await expect(app.getByTestId('shared-list-members-row')).toContainText('1 人')
  // The guest has been removed meanwhile, so the list can't be opened any more and the screen
  // offers a retry instead.
  await reopen(other, data.id)
  await expect(other.getByTestId('shared-list-offline')).toBeVisible()

  // Who comes again can leave; the owner deletes the list.
  await post(server, 'shared-lists/join', { code }, guest.access_token)
  await other.getByTestId('shared-list-retry').click()
  await other.getByTestId('shared-list-more').click()
  // The first attempt to leave is cut off. The list has to stay open with a message, so that the
  // menu can be used for a second one.
  await other.route('**/leave', (route) => route.abort())
  await choose(other, 0, true)
  await expect(other.getByText('保存失败，请重试')).toBeVisible()
  await other.unroute('**/leave')
  await other.getByTestId('shared-list-more').click()
  await choose(other, 0, true)
  await expect(list(other)).toHaveCount(0)

  // Whoever has left on another device can leave here, too.
  await post(server, 'shared-lists/join', { code }, guest.access_token)
  await openRoute(other.getByTestId('person-name'), 'SharedListDetail', { listId: data.id })
  // The page must have loaded the list before the other device leaves, or it would show the retry
  // screen and no menu to leave from.
  await other.getByTestId('shared-list-more').waitFor()
  await post(server, `shared-lists/${data.id}/leave`, {}, guest.access_token)
  await other.getByTestId('shared-list-more').click()
  await choose(other, 0, true)
  await expect(list(other)).toHaveCount(0)
  // The owner is still in the editor, to which the way back from the members led. Deleting has to
  // close both the editor and the list below it.
  await app.getByTestId('shared-list-dissolve').click()
  await app.getByTestId('alert-confirm').click()
  await expect(list(app)).toHaveCount(0)
  await expect(editor).toHaveCount(0)
  await other.context().close()
})

/** An account on two devices, one of which shows its list of three works. */
async function startOwnList(app: Page, server: Server, email: string) {
  const titles = ['三体', '活着', '围城']
  const grant = await person(
    server,
    email,
    email.slice(0, 4),
    titles.map((title, did) => ({ did: `${did}`, title })),
  )
  // All requests go out in the name of the account that owns the list; an empty path makes a new
  // one.
  const ask = <T>(path: string, body: object) =>
    post<{ data: T }>(server, `shared-lists${path}`, body, grant.access_token)
  const form = { title: '旧名', description: '旧简介' }
  const { id: listId } = (await ask<{ id: string }>('', form)).data
  const items = titles.map((_, index) => ({ userItemId: rowId(grant, index) }))
  await ask(`/${listId}/items/save`, { items })
  await start(app, server, email)
  await openRoute(app.getByTestId('person-name'), 'SharedListDetail', { listId })
  await expect(works(app)).toHaveCount(3)
  return {
    // Goes straight to the server, so the app on the screen learns of such a change only when it
    // reads the list again.
    elsewhere: (path: string, body: object) => ask(`/${listId}/${path}`, body),
    /** The server tells nothing new of the list for a while. */
    holdNews: () => holdUp(app, new RegExp(`/shared-lists/${listId}(\\?|$)`)),
  }
}

test('the settings of a list begin with what holds by now, and only changes are sent', async ({
  app,
  server,
}) => {
  const { elsewhere, holdNews } = await startOwnList(app, server, 'form')
  const editor = app.getByTestId('shared-list-editor')
  const name = app.getByTestId('shared-list-name')
  const description = app.getByTestId('shared-list-description')
  const visibility = app.getByTestId('shared-list-visibility')
  const save = app.getByTestId('shared-list-save')

  // Held before the first save, so the reading of the list that follows it stays open until tell()
  // is called.
  const tell = await holdNews()
  await app.getByTestId('shared-list-edit').click()
  await name.fill('新名')
  await visibility.click()
  await choose(app, 1)
  await save.click()
  await expect(editor).toHaveCount(0)
  // The user's own change shows at once.
  await expect(list(app).getByTestId('shared-list-title')).toHaveText('新名')
  await elsewhere('update', { description: '别处写的' })
  // The server already has a description that the app hasn't read. A form opened now would begin
  // with 旧简介, so the app has to show its loading sign and wait.
  await app.getByTestId('shared-list-edit').click()
  await expect(app.getByTestId('loading-overlay')).toBeVisible()
  await expect(editor).toHaveCount(0)
  tell()
  await expect(name).toHaveValue('新名')
  await expect(description).toHaveValue('别处写的')
  await expect(visibility).toContainText('私有')

  // A look at the members while it saves leaves the form as usable as before.
  await elsewhere('update', { description: '又改了' })
  await name.fill('更新的名')
  await visibility.click()
  await choose(app, 0)
  const answer = await holdUp(app, '**/update')
  await save.click()
  await expect(save).toBeDisabled()
  // What is on its way can't be changed any more, and the field keeps the focus.
  await expect(visibility).toBeDisabled()
  // The key is sent to the field and must change nothing. A field that was disabled could not hold
  // the focus that is checked next.
  await name.pressSequentially('x')
  await expect(name).toHaveValue('更新的名')
  await expect(name).toBeFocused()
  // The save is answered while another screen lies over the form. Turning the list from private
  // back to open brings a new code, hence the message.
  await app.getByTestId('shared-list-members-row').click()
  answer()
  await expect(app.getByText('已生成新口令')).toBeVisible()
  await back(app.getByTestId('shared-list-members'))
  await expect(app.getByTestId('shared-list-code')).toHaveText(/^\d{6}$/)
  // Filling waits for a field that can be edited, so this passes only if the form was unlocked
  // after the save.
  await name.fill('新名')
  await save.click()
  await expect(editor).toHaveCount(0)
  await expect(list(app)).toContainText('又改了')
  await expect(list(app).getByTestId('shared-list-title')).toHaveText('新名')
})

test('a list that could not be read anew comes back without the dialog that was open', async ({
  app,
  server,
}) => {
  await startOwnList(app, server, 'lin')
  await stateOf(app, '三体').click()
  // The owner's works are linked from the start. Undoing one link makes its record available as a
  // candidate again.
  await choose(app, 1, true)
  await expect(stateOf(app, '三体')).toHaveText('')
  await stateOf(app, '三体').click()
  await app.getByTestId('link-candidate').first().waitFor()
  // Matches the address of a list with nothing behind it. The request that makes the link still
  // gets through, and only the reading of the list afterwards fails.
  await app.route(/\/shared-lists\/[^/]+$/, (route) => route.abort())
  await app.getByTestId('link-candidate').first().click()
  await expect(app.getByTestId('shared-list-offline')).toBeVisible()
  await app.unroute(/\/shared-lists\/[^/]+$/)
  await app.getByTestId('shared-list-retry').click()
  await expect(works(app)).toHaveCount(3)
  // The dialog was open when the list failed to load and must not return together with the works.
  await expect(app.getByTestId('link-dialog')).toHaveCount(0)
})

test('works that are brought to the top one after the other both stay there', async ({
  app,
  server,
}) => {
  const { holdNews } = await startOwnList(app, server, 'sort')
  const manage = app.getByTestId('shared-list-manage')
  // Begins on the screen that the manage button of the list opens, so each call needs a tap on
  // that button first.
  const bringToTop = async (title: string) => {
    await app.getByTestId('manage').click()
    const row = app.getByTestId('shared-works-row').filter({ hasText: title })
    await row.getByTestId('shared-works-top').click()
    await app.getByTestId('manage-save').click()
  }
  const tell = await holdNews()
  await manage.click()
  await bringToTop('围城')
  await expect(works(app)).toHaveText([/围城/, /三体/, /活着/])
  // The new order is on the screen, but the server's answer is still held. Managing has to wait
  // for it instead of starting from what was read before.
  await manage.click()
  await expect(app.getByTestId('loading-overlay')).toBeVisible()
  tell()
  await bringToTop('活着')
  // From 围城, 三体, 活着 the second move makes 活着, 围城, 三体. Had it started from the first order, 围城
  // would have ended up last.
  await expect(works(app)).toHaveText([/活着/, /围城/, /三体/])
})

test('whoever has a hundred lists reads why there is no further one', async ({ app, server }) => {
  const { access_token } = await enter(server, 'many')
  // The lists 0 to 99 are made by plain requests, one after the other; the form then asks for the
  // 101st.
  for (let number = 0; number < 100; number++) {
    await post(server, 'shared-lists', { title: `${number}` }, access_token)
  }
  await start(app, server, 'many')
  await openRoute(app.getByTestId('person-name'), 'SharedListEdit')
  await app.getByTestId('shared-list-name').fill('又一个')
  await app.getByTestId('shared-list-save').click()
  await expect(app.getByText('最多可加入 100 个共享榜单，请先退出或删除一个')).toBeVisible()
})

test('a list waits for the cover that is on its way', async ({ app, server }) => {
  await start(app, server, 'cover')
  await openRoute(app.getByTestId('person-name'), 'SharedListEdit')
  await app.getByTestId('shared-list-name').fill('封面')
  // The app asks for its upload credentials here. While that request is held the picture can't be
  // uploaded, so saving has to stay disabled.
  const go = await holdUp(app, '**/api/oss/sts*')
  await app.getByTestId('shared-list-cover').click()
  // The wait for the file chooser has to begin before the tap that opens it, or the event could be
  // missed.
  const [chooser] = await Promise.all([app.waitForEvent('filechooser'), choose(app, 1)])
  await chooser.setFiles('assets/img/channel/kindle.png')
  const save = app.getByTestId('shared-list-save')
  await expect(save).toBeDisabled()
  go()
  // The click itself waits until the button is enabled, that is, until the cover has arrived.
  await save.click()
  await expect(list(app).getByTestId('shared-list-title')).toHaveText('封面')
  await expect(list(app).locator('img[src*="/storage/cover/"]').first()).toBeVisible()
})

test('a work that was kept from a list has its cover still when its author has left', async ({
  app,
  server,
}) => {
  const author = await enter(server, 'author')
  const ask = (path: string, token = author.access_token) =>
    fetch(`${server.address}/api/${path}`, { headers: { Authorization: token } })
  const { data } = await (await ask('oss/sts')).json()
  // The name of the file begins with the id of the author's record. The copy looked for later
  // begins with the id of the keeper instead.
  const image = `${data.endpoint}/cover/${rowId(author, 0)}_0123456789abcdef01234567.png`
  // The storage takes the token that came with the upload credentials, not the access token of the
  // account.
  await fetch(image, {
    method: 'PUT',
    headers: { Authorization: data.securityToken, 'Content-Type': 'image/png' },
    body: await readFile('assets/img/channel/kindle.png'),
  })
  // The origin is the author's own id rather than the name of a catalogue, which marks a work that
  // the user has written in.
  const written = { id: rowId(author, 0), did: 'written', origin: author.properties.id }
  await addRecord(server, author, { user_items: [{ ...written, title: '手稿', type: 1, image }] })
  const form = { title: '一起读', items: [{ userItemId: written.id }] }
  const made = await post<{ data: { id: string } }>(
    server,
    'shared-lists',
    form,
    author.access_token,
  )
  const listId = made.data.id
  const code = (await (await ask(`shared-lists/${listId}`)).json()).data.list.inviteCode
  const keeper = await enter(server, 'keeper')
  await post(server, 'shared-lists/join', { code }, keeper.access_token)

  await start(app, server, 'keeper')
  await openRoute(app.getByTestId('person-name'), 'SharedListDetail', { listId })
  await stateOf(app, '手稿').click()
  await app.getByTestId('link-add').click()
  await app.getByTestId('preview-todo').click()
  await app.getByTestId('record-confirm').click()
  await expect(stateOf(app, '手稿')).toHaveText('未开始')
  await back(list(app))
  await app.getByTestId('tab-Home').click()
  // Looks for a picture stored under the first ten characters of the keeper's id. A cover that
  // still pointed to the author's file would not match.
  const cover = app.locator(`img[src*="/cover/${keeper.properties.id.slice(0, 10)}"]`).first()
  // The copy need not be there at once, so the app is returned to until the cover shows, with a
  // second for each try.
  await expect(async () => {
    await returnToApp(app)
    await expect(cover).toBeVisible({ timeout: 1000 })
  }).toPass()

  // Once the account is gone, the author's picture is gone with it, while the address that the
  // keeper's record holds must still answer.
  await ask('deactivate')
  expect((await fetch(image)).status).toBe(404)
  const address = (await cover.getAttribute('src')) ?? ''
  expect((await fetch(address)).status).toBe(200)
})

test('others see how far a user is with a work that two devices have added', async ({
  app,
  server,
}) => {
  const owner = await enter(server, 'wu')
  // Without an id, so that the owner and the guest's other device can each store this same work
  // under a row of their own.
  const work = { did: 'twice', origin: 'douban', title: '边城', type: 1 }
  const record = { ...work, id: rowId(owner, 0) }
  await addRecord(server, owner, { user_items: [record] })
  const made = await post<{ data: { id: string } }>(
    server,
    'shared-lists',
    { title: '一起读', items: [{ userItemId: record.id }] },
    owner.access_token,
  )
  const listId = made.data.id
  // Asks as the owner, and so sees the guest's progress the way another member does.
  const seen = async (): Promise<SharedListDetail> => {
    const headers = { Authorization: owner.access_token }
    const answer = await fetch(`${server.address}/api/shared-lists/${listId}`, { headers })
    return (await answer.json()).data
  }
  const guest = await enter(server, 'lin')
  const { list: form } = await seen()
  await post(server, 'shared-lists/join', { code: form.inviteCode }, guest.access_token)

  await start(app, server, 'lin')
  await openRoute(app.getByTestId('person-name'), 'SharedListDetail', { listId })
  await stateOf(app, '边城').click()
  await app.getByTestId('link-add').click()
  await app.getByTestId('preview-todo').click()
  // The other device adds the work while the preview is open here, so confirming adds it a second
  // time.
  await changeElsewhere(server, 'lin', {}, {}, { user_items: [{ ...work, id: rowId(guest, 0) }] })
  await app.getByTestId('record-confirm').click()
  await expect(stateOf(app, '边城')).toHaveText('未开始')
  const { progress } = await seen()
  // The link has to name the row that the other device has written, not one made in this app. If
  // the guest had no entry, the value would be undefined and the check would fail.
  const linked = progress.find(({ userId }) => userId === guest.properties.id)
  expect(linked?.userItemId).toBe(rowId(guest, 0))
})

test('a link that waits for a slow sync ends without the dialog of the next work', async ({
  app,
  server,
}) => {
  const owner = await person(server, 'slow-owner', 'slow', [
    { did: 'slow-0', title: '边城' },
    { did: 'slow-1', title: '长河' },
  ])
  const items = [0, 1].map((index) => ({ userItemId: rowId(owner, index) }))
  const ask = (path: string, body: object, token = owner.access_token) =>
    post<{ data: { id: string; inviteCode: string } }>(server, `shared-lists${path}`, body, token)
  // The list is made together with its works; the code to join it comes from a reset of the
  // invitation.
  const { id: listId } = (await ask('', { title: '一起读', items })).data
  const { inviteCode: code } = (await ask(`/${listId}/invite/reset`, {})).data
  await ask('/join', { code }, (await enter(server, 'slow')).access_token)
  await start(app, server, 'slow')
  await openRoute(app.getByTestId('person-name'), 'SharedListDetail', { listId })

  // What the app records can't reach the server while this is held, so the link to a new record
  // has to wait.
  const release = await holdUp(app, '**/api/push')
  await stateOf(app, '边城').click()
  await app.getByTestId('link-add').click()
  await app.getByTestId('preview-todo').click()
  await app.getByTestId('record-confirm').click()
  await expect(app.getByText('添加成功')).toBeVisible()
  // The record exists on this device but isn't linked yet. The tap therefore opens the dialog
  // again, now with that record as its one candidate.
  await stateOf(app, '边城').click()
  await app.getByTestId('link-candidate').click()
  await expect(app.getByTestId('link-add')).toBeDisabled()
  await leaveSheet(app, 'link-dialog')
  // The dialog of 长河 is opened while the link of 边城 is still waiting. When that link completes, it
  // must leave this other dialog open.
  await stateOf(app, '长河').click()
  await expect(app.getByTestId('link-nothing')).toBeVisible()
  release()
  await expect(app.getByText('已关联')).toBeVisible()
  await expect(stateOf(app, '边城')).toHaveText('未开始')
  // A dialog takes a moment to close.
  await app.waitForTimeout(500)
  // If the finished link had closed the dialog, it would still have been visible during its
  // closing, and a check without the pause could have passed.
  await expect(app.getByTestId('link-nothing')).toBeVisible()
})
