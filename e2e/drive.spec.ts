import type { Page } from '@playwright/test'
import { addRecord, enter, rowId, signIn } from './accounts.js'
import { expect, goBack, holdUp, onTop, openRoute, type Server, setMood, test } from './app.js'
import { letIntoDrive, openEntry, video } from './drive.js'

test.use({ outside: 'stand-in' })

/** Signs in to an account with one film. */
async function enterWithFilm(app: Page, server: Server, email: string): Promise<void> {
  const grant = await enter(server, email)
  // The film is on the server before the sign-in, so the app receives it with the account. Its
  // type is 2, hence the movie tab afterwards.
  await addRecord(server, grant, {
    user_items: [{ id: rowId(grant, 'film'), title: '沙丘', type: 2, created_at: Date.now() }],
  })
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await app.getByTestId('head-tab-movie').click()
}

const openFilm = async (app: Page) => {
  await app.getByTestId('tab-Home').click()
  await app.getByTestId('home-list-item').filter({ hasText: '沙丘' }).click()
}

async function openSettings(app: Page) {
  // The text is checked along with the position, so a changed order of the options fails here and
  // not in a later step.
  await onTop(app, 'item-more').click()
  await app.getByTestId('action-sheet-option-0').filter({ hasText: '记录设置' }).click()
}

test('a record gets a file of the drive, another one, and none', async ({ app, server }) => {
  await enterWithFilm(app, server, 'links')
  await openFilm(app)
  await openSettings(app)
  const source = app.getByTestId('record-source')
  await source.click()
  // Without permission the source does not open a drive but says where to grant it. The record is
  // left and opened again once that is done.
  await expect(app.getByText('暂未授权，请先去个人中心授权')).toBeVisible()
  await app.getByTestId('record-cancel').click()
  await onTop(app, 'header-back').click()
  await letIntoDrive(app)

  await openFilm(app)
  await openSettings(app)
  await source.click()
  for (const folder of ['资源盘', '电影']) await openEntry(app, folder)
  // The second click of a double click must not choose again or fall through to the screen below.
  await onTop(app, 'drive-entry').filter({ hasText: 'La La Land' }).dblclick()
  await expect(source).toContainText('La La Land (2016).mkv')
  // The file can be replaced before anything is saved; each time the way starts at the top of the
  // drive.
  await source.click()
  for (const folder of ['资源盘', '电影']) await openEntry(app, folder)
  await openEntry(app, '沙丘 (2021).mp4')
  await expect(source).toContainText('沙丘 (2021).mp4')
  await app.getByTestId('record-confirm').click()
  await expect(app.getByText('保存成功')).toBeVisible()

  const folder = app.getByTestId('item-folder')
  // The record shows the folder of the file, without its name, and a click leads straight there.
  await expect(folder).toHaveText('阿里云盘 - /资源盘/电影')
  await folder.click()
  await expect(onTop(app, 'header-title')).toHaveText('电影')
  await expect(onTop(app, 'drive-entry')).toHaveCount(4)
  await goBack(app)

  await openSettings(app)
  await app.getByTestId('record-source-clear').click()
  await expect(source).toContainText('无')
  await app.getByTestId('record-confirm').click()
  await expect(folder).toHaveCount(0)

  // The drive's answer is held back until the progress bar has been seen; otherwise it could be
  // gone too soon to check.
  const answer = await holdUp(app, '**/relay**')
  await openSettings(app)
  await source.click()
  await expect(source.getByRole('progressbar')).toBeVisible()
  answer()
  await expect(onTop(app, 'drive-entry')).toHaveText(['备份盘', '资源盘'])
})

test('folders open once and go on to their last file', async ({ app, server }) => {
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, 'walks')
  await letIntoDrive(app)
  await app.getByTestId('person-drive').dblclick()
  await expect(onTop(app, 'drive-entry')).toHaveText(['备份盘', '资源盘'])
  // If a double click opened the folder twice, one step back further down would show the same
  // folder and not its parent.
  await onTop(app, 'drive-entry').filter({ hasText: '资源盘' }).dblclick()
  await onTop(app, 'drive-entry').filter({ hasText: '手机相册' }).dblclick()
  await expect(onTop(app, 'header-title')).toHaveText('手机相册')
  const last = onTop(app, 'drive-entry').filter({ hasText: 'IMG_0230.jpg' })
  // The list grows as it is scrolled, so one turn of the wheel may not reach the end. The short
  // timeout lets the loop scroll again soon.
  await expect(async () => {
    await app.mouse.move(200, 500)
    await app.mouse.wheel(0, 4000)
    await expect(last).toBeVisible({ timeout: 300 })
  }).toPass()
  await expect(onTop(app, 'list-end')).toBeVisible()

  await goBack(app)
  await expect(onTop(app, 'header-title')).toHaveText('资源盘')
  await openEntry(app, '空文件夹')
  await expect(onTop(app, 'empty')).toHaveText('空空如也～')
  await goBack(app)
  await goBack(app)
  await expect(onTop(app, 'drive-entry')).toHaveText(['备份盘', '资源盘'])

  await openRoute(onTop(app, 'drive'), 'AliPanVideo')
  const film = onTop(app, 'drive-entry').first()
  await expect(film).toHaveText(/^毕业典礼\.mov/)

  // What lies under a film stays as wide as it was; the phone must not make room for it.
  await app.setViewportSize({ width: 844, height: 390 })
  // The film is opened in a wide window that then becomes narrow. A width of 390 shows that
  // nothing below has stretched the page.
  await film.click()
  await video(app).waitFor()
  await app.setViewportSize({ width: 390, height: 844 })
  await expect.poll(() => app.evaluate(() => window.innerWidth)).toBe(390)
})

test('a drive that does not answer says so, and another try helps', async ({ app, server }) => {
  await app.getByTestId('tab-Person').click()
  await app.getByTestId('person-drive').click()
  await expect(app.getByText('请先登录').last()).toBeVisible()
  await app.getByTestId('person-name').click()
  await signIn(app, server, 'waits')
  await letIntoDrive(app, '阿遥')
  // The mood is put back even if the check fails, so the drive does not stay down.
  try {
    await setMood(server, 'drive', 'down')
    await app.getByTestId('person-drive').click()
    await expect(onTop(app, 'empty')).toContainText('云盘打不开')
  } finally {
    await setMood(server, 'drive', 'well')
  }
  await app.getByTestId('load-again').click()
  await expect(onTop(app, 'drive-entry')).toHaveText(['资源盘'])

  for (const folder of ['资源盘', '电影']) await openEntry(app, folder)
  // A video that is still being converted gets a message of its own and no button to try again is
  // needed to leave it.
  await openEntry(app, '还在转码')
  await expect(app.getByTestId('player-converting')).toContainText('云盘还在转换此视频')
  await goBack(app)
  const film = onTop(app, 'drive-entry').filter({ hasText: '预告片.mp4' })
  // The list must be there before the network goes, as it could not be loaded afterwards.
  await film.waitFor()
  await app.context().setOffline(true)
  await film.click()
  await expect(app.getByTestId('player-closed')).toContainText('请检查网络，或在“我的”里重新授权')
  // Being offline must not be reported as a broken file, since the same file plays once the
  // network is back.
  await expect(app.getByText('文件失效')).toHaveCount(0)
  await app.context().setOffline(false)
  await app.getByTestId('player-try-again').click()
  await expect(video(app)).toBeVisible()
})
