import type { Page } from '@playwright/test'
import { addRecord, endSignIn, enter, rowId, signIn, signOut } from './accounts.js'
import { expect, holdUp, test } from './app.js'

const back = (app: Page) => app.getByTestId('header-back').last().click()

test('a visitor is asked to sign in before writing anything, and then finds the page', async ({
  app,
  server,
}) => {
  const asked = app.getByTestId('sign-in-first').filter({ visible: true })
  await app.getByTestId('tab-Person').click()
  for (const door of ['labels', 'channels', 'notes']) {
    await app.getByTestId(`person-${door}`).click()
    await expect(asked).toBeVisible()
    await back(app)
  }
  await app.getByTestId('tab-search').click()
  await app.getByTestId('search-by-hand').click()
  await app.getByTestId('sign-in-now').click()
  await app.getByTestId('sign-in-close').click()
  await expect(asked).toBeVisible()
  await app.getByTestId('sign-in-now').click()
  await signIn(app, server, 'visitor')

  await app.getByTestId('entry-title').fill('外婆的菜谱')
  await app.getByTestId('entry-author').click()
  await app.getByTestId('entry-name-0').fill('外婆')
  await app.getByTestId('sheet-close').click()
  await app.getByTestId('entry-save').click()
  await app.getByTestId('record-labels').click()
  await app.getByTestId('label-new').click()
  await app.getByTestId('prompt-input').fill('家常')
  await app.getByTestId('prompt-input').press('Enter')
  await expect(app.getByTestId(/^chosen-label-/)).toHaveText('家常')
  await app.getByTestId('label-confirm').click()
  await expect(app.getByTestId('record-labels')).toContainText('家常')
  await app.getByTestId('record-confirm').click()
  await expect(app.getByTestId('search-by-hand')).toBeVisible()
  await back(app)
  await app.getByTestId('tab-Home').click()
  await expect(app.getByTestId('home-list-item')).toHaveText(/外婆的菜谱/)
})

test('whoever signs in again goes on where they were; others begin at Home', async ({
  app,
  server,
}) => {
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'again')
  await app.getByTestId('tab-Person').click()
  await app.getByTestId('person-labels').click()
  await app.getByTestId('labels-edit').click()
  const editor = app.getByTestId('list-editor')
  await expect(editor).toBeVisible()
  await endSignIn(app)
  await signIn(app, server, 'again')
  await expect(editor).toBeVisible()

  await endSignIn(app)
  await signIn(app, server, 'other')
  await expect(app.getByTestId('tab-Home')).toHaveAttribute('aria-selected', 'true')
  await expect(editor).toHaveCount(0)
})

test('what one user was typing is neither shown nor given to the next', async ({ app, server }) => {
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'first')
  const describe = async () => {
    await app.getByTestId('tab-search').click()
    await app.getByTestId('search-by-hand').click()
  }
  const title = app.getByTestId('entry-title')
  await describe()
  await title.fill('日记')
  await endSignIn(app)
  await signIn(app, server, 'second')
  await expect(app.getByTestId('alert')).toHaveCount(0)
  await describe()
  await expect(title).toHaveValue('')
  await back(app)
  await back(app)

  await signOut(app)
  await signIn(app, server, 'first')
  await describe()
  await expect(title).toHaveValue('日记')
})

test('no sheet of the app lies over the sign-in', async ({ app, server }) => {
  const email = 'sheets'
  const grant = await enter(server, email)
  await addRecord(server, grant, { user_items: [{ id: rowId(grant, 1), title: '三体', type: 1 }] })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await app.getByTestId('tab-Calendar').click()
  await app.getByTestId('calendar-more').click()
  const options = app.getByTestId('calendar-options')
  await expect(options).toBeVisible()
  await endSignIn(app)
  await expect(options).toBeHidden()
  await signIn(app, server, email)
  await expect(options).toBeVisible()
  await app.keyboard.press('Escape')
  await expect(options).toHaveCount(0)

  await app.getByTestId('tab-Home').click()
  await app.getByTestId('home-list-item').click()
  await app.getByTestId('item-more').click()
  await expect(app.getByTestId('action-sheet')).toBeVisible()
  await endSignIn(app)
  await expect(app.getByTestId('action-sheet')).toHaveCount(0)
})

test('nothing is added before the record has come to a new device', async ({ app, server }) => {
  const email = 'impatient'
  await enter(server, email)
  const answer = await holdUp(app, '**/api/sync')
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await app.getByTestId('tab-search').click()
  await app.getByTestId('search-by-hand').click()
  await expect(app.getByText('数据同步中').filter({ visible: true }).first()).toBeVisible()
  await expect(app.getByTestId('entry-title')).toHaveCount(0)
  answer()
  await expect(app.getByTestId('entry-title')).toBeVisible()
})
