/*
 * Walks through the account screens as a user would: binding an e-mail address, changing avatar,
 * nickname and postal address, and closing the account. Accounts are made directly on the server,
 * while the change under test is made in the app. Its result is read from the toast, from the
 * screens further back and, for the address and the closing, from a fresh `enter` on the server.
 * Failures are produced by aborting one route; where the test goes on to succeed, the route is
 * freed and the same step repeated.
 */
import type { Page } from '@playwright/test'
import { digestPassword } from '../src/services/password.js'
import { addressOf, codeFor, enter, post, signIn } from './accounts.js'
import { expect, openRoute, openSetting, type Server, test, toast } from './app.js'

/**
 * The button is looked up inside the named screen, so the click can't land on the header of
 * another one.
 */
const back = (app: Page, screen: string) =>
  app.getByTestId(screen).getByTestId('header-back').click()

async function openAccount(app: Page, server: Server, email: string) {
  await app.getByTestId('sign-in-tip').click()
  await signIn(app, server, email)
  await openSetting(app, 'account')
}

/** A user who has a phone number and a password, but no e-mail address. */
async function register(server: Server, phone: string, password: string) {
  // The answer carries an id that has to be sent along with the code when registering, so the code
  // must be asked for first.
  const sent = await fetch(`${server.address}/api/user/verifycode?phone=${phone}`)
  const { data: bizId } = await sent.json()
  const code = await codeFor(server, phone)
  // The server is given the digest of the password, whereas the sign-in form takes the plain one.
  const form = { phone, password: digestPassword(password), nickname: '书虫', bizId, code }
  // Checked here, so that a refused registration fails at once and not later as a puzzling
  // sign-in.
  expect(await post(server, 'user/register', form)).toMatchObject({ code: 200 })
}

async function askForCode(app: Page, server: Server, email: string) {
  await app.getByTestId('email').fill(email)
  await app.getByTestId('code-send').click()
  // The countdown on the button shows that the request went through; only then is the code fetched
  // from the server.
  await expect(app.getByTestId('code-send')).toHaveText(/^\d+s$/)
  return codeFor(server, email)
}

test('an e-mail address is bound by its code, unless another account has it', async ({
  app,
  server,
}) => {
  // Accounts made by `enter` already have an e-mail address, so this one is registered by phone to
  // have none.
  await register(server, '13800000021', 'secret')
  const taken = addressOf('taken')
  await enter(server, taken)
  await app.getByTestId('sign-in-tip').click()
  await app.getByTestId('sign-in-password').click()
  await app.getByTestId('consent').click()
  await app.getByTestId('account').fill('13800000021')
  await app.getByTestId('password').fill('secret')
  await app.keyboard.press('Enter')
  await expect(app.getByTestId('sign-in')).toHaveCount(0)
  await openSetting(app, 'account')
  const row = app.getByTestId('account-email')
  await expect(row).toHaveText('邮箱未绑定')
  await row.click()

  // The address lacks a dot in its domain and is refused before any code is sent.
  await app.getByTestId('email').fill('me@example')
  await app.getByTestId('code-send').click()
  await toast(app, '请输入邮箱')
  await app.getByTestId('email-bind').click()
  await toast(app, '请输入验证码')
  // The code is the right one for this address, so the refusal can only come from the other
  // account that holds it.
  await app.getByTestId('code').fill(await askForCode(app, server, taken))
  await app.getByTestId('email-bind').click()
  await toast(app, '该邮箱已被其他账号使用')
  await back(app, 'email-binding')

  await row.click()
  const own = addressOf('me')
  const code = await askForCode(app, server, own)
  // Picks a code that is sure to be wrong: 000000, or 111111 in case 000000 is the real one.
  await app.getByTestId('code').fill(code === '000000' ? '111111' : '000000')
  await app.keyboard.press('Enter')
  await toast(app, '验证码错误或已过期')
  // One wrong attempt must not use up the real code.
  await app.getByTestId('code').fill(code)
  await app.keyboard.press('Enter')
  await toast(app, '绑定成功')
  await expect(app.getByTestId('email-binding')).toHaveCount(0)
  await expect(row).toHaveText(`邮箱${own}`)
  // Once bound, the row only shows the address and can't be pressed.
  await expect(row).not.toHaveRole('button')
})

test('the avatar becomes a colour or a picture, everywhere at once', async ({ app, server }) => {
  await openAccount(app, server, 'avatar')
  await app.getByTestId('account-avatar').click()
  const upload = app.getByTestId('avatar-1')
  await expect(upload).toBeChecked()
  await app.getByRole('checkbox', { name: '银朱' }).click()
  await toast(app, '设置成功')
  await expect(app.getByRole('checkbox', { name: '银朱' })).toBeChecked()
  await expect(upload).not.toBeChecked()

  const choose = async (answer: 'confirm' | 'cancel') => {
    // The wait for the file chooser starts together with the click; started after it, the event
    // could be missed.
    const [chooser] = await Promise.all([app.waitForEvent('filechooser'), upload.click()])
    await chooser.setFiles('assets/img/channel/kindle.png')
    await app.getByTestId(`crop-${answer}`).click()
    await expect(app.getByTestId('crop')).toHaveCount(0)
  }
  await choose('cancel')
  // Cancelling the crop leaves the colour as it was.
  await expect(app.getByRole('checkbox', { name: '银朱' })).toBeChecked()
  // The upload needs this request, so aborting it makes the change fail after the crop was
  // confirmed. The choice must then not move to the picture.
  await app.route('**/api/oss/sts*', (route) => route.abort())
  await choose('confirm')
  await toast(app, '设置失败')
  await expect(upload).not.toBeChecked()
  await app.unroute('**/api/oss/sts*')
  await choose('confirm')
  await toast(app, '设置成功')
  await expect(upload).toBeChecked()

  // Tells whether the picture is loaded and square, and whether it comes from the storage of
  // avatars. An image that hasn't loaded measures 0 by 0, which would pass as square, hence the
  // check for a width above 0.
  const shown = (place: string) =>
    app
      .getByTestId(place)
      .locator('img')
      .evaluate((image: HTMLImageElement) => [
        image.naturalWidth > 0 && image.naturalWidth === image.naturalHeight,
        image.src.includes('/storage/avatar/'),
      ])
  await expect.poll(() => shown('avatar-now')).toEqual([true, true])
  // Goes back screen by screen without a reload, so each avatar on the way must have changed by
  // itself.
  await back(app, 'set-avatar')
  await expect.poll(() => shown('account-avatar')).toEqual([true, true])
  await back(app, 'account')
  await back(app, 'settings')
  await expect.poll(() => shown('person-avatar')).toEqual([true, true])
  await app.getByTestId('person-avatar').click()
  await expect(app.getByTestId('account')).toBeVisible()
})

test('a nickname is refused while another user has it', async ({ app, server }) => {
  const { access_token } = await enter(server, 'first')
  await post(server, 'user/nickname', { nickname: '夜读人' }, access_token)
  await openAccount(app, server, 'second')
  await app.getByTestId('account-nickname').click()
  const field = app.getByTestId('nickname')
  // Two spaces count as empty, and the message appears at the field, not as a toast.
  await field.fill('  ')
  await app.getByTestId('nickname-submit').click()
  await expect(app.getByTestId('nickname-error')).toHaveText('不能为空')
  await field.fill('夜读人')
  await app.getByTestId('nickname-submit').click()
  await toast(app, '该昵称已经存在')
  // A refused name stays in the field to be corrected.
  await expect(field).toHaveValue('夜读人')
  // The spaces around the name are dropped before it is saved.
  await field.fill(' 晨读人 ')
  await field.press('Enter')
  await toast(app, '设置成功')
  // After saving, the field is empty and the new name has become its placeholder.
  await expect(field).toHaveValue('')
  await expect(field).toHaveAttribute('placeholder', '晨读人')
  await back(app, 'set-nickname')
  await expect(app.getByTestId('account-nickname')).toHaveText('修改昵称晨读人')
  await back(app, 'account')
  await back(app, 'settings')
  await expect(app.getByTestId('person-name')).toHaveText('晨读人')
})

test('the postal address is checked, saved and shown again', async ({ app, server }) => {
  await openAccount(app, server, 'parcels')
  await openRoute(app.getByTestId('account'), 'Address')
  const save = app.getByTestId('address-save')
  // Each attempt to save reports the first thing still wrong, in the order name, phone, area,
  // street. The fields are therefore filled one at a time between the clicks.
  await save.click()
  await toast(app, '请输入姓名')
  await app.getByTestId('address-name').fill('林夏')
  // A number with country code and space is refused; the eleven digits alone are accepted below.
  await app.getByTestId('address-phone').fill('+86 13800000000')
  await save.click()
  await toast(app, '请输入正确的电话号码')
  await app.getByTestId('address-phone').fill('13800000000')
  await save.click()
  await toast(app, '请选择所在区域')
  const area = app.getByTestId('address-area')
  await area.click()
  // One step on the wheel of provinces also sets city and district, so the confirmed area has all
  // three parts.
  await app.getByTestId('wheel-province').press('ArrowDown')
  await app.getByTestId('picker-confirm').click()
  await expect(area).toHaveText('江苏省 南京市 玄武区')
  await area.click()
  await app.getByTestId('wheel-province').press('ArrowDown')
  // This second choice is cancelled. The area read from the server and the one shown on reopening
  // prove that it left no trace.
  await app.getByTestId('picker-cancel').click()
  await save.click()
  await toast(app, '请输入详细地址')
  await app.getByTestId('address-street').fill('中山路 1 号\n2 单元')

  // The form stays open and filled after the failure, so the second attempt needs nothing but
  // another click.
  await app.route('**/api/user/address', (route) => route.abort())
  await save.click()
  await toast(app, '保存失败')
  await app.unroute('**/api/user/address')
  await save.click()
  await toast(app, '保存成功')
  await expect(app.getByTestId('address')).toHaveCount(0)

  // The server has it too.
  const { properties } = await enter(server, 'parcels')
  expect(properties.addrInfo.location).toEqual(['江苏省', '南京市', '玄武区'])
  await openRoute(app.getByTestId('account'), 'Address')
  await expect(app.getByTestId('address-name')).toHaveValue('林夏')
  await expect(app.getByTestId('address-phone')).toHaveValue('13800000000')
  await expect(area).toHaveText('江苏省 南京市 玄武区')
  await expect(app.getByTestId('address-street')).toHaveValue('中山路 1 号\n2 单元')
})

/** What is kept beside the record, as one text. */
const keptValues = (app: Page) =>
  app.evaluate(async () => {
    // Turns a request of IndexedDB, which reports by events, into a promise.
    const answerOf = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve, reject) => {
        request.onsuccess = () => resolve(request.result)
        request.onerror = () => reject(request.error)
      })
    const database = await answerOf(indexedDB.open('nomra'))
    const values = await answerOf(database.transaction('kv').objectStore('kv').getAll())
    // A connection left open could block the app from deleting or upgrading the database.
    database.close()
    // As one text, the values can be searched for a title without knowing under which key or how
    // deep it lies.
    return JSON.stringify(values)
  })

test('an account is closed once its user has confirmed it, with what was half written', async ({
  app,
  server,
}) => {
  const email = 'leaving'
  const { properties } = await enter(server, email)
  await openAccount(app, server, email)
  await openRoute(app.getByTestId('account'), 'UserItemEdit', {})
  await app.getByTestId('entry-title').fill('外婆的菜谱')
  // The draft is written some time after the typing. Reloading earlier could lose it, and the
  // check at the end would then prove nothing.
  await expect.poll(() => keptValues(app)).toContain('外婆的菜谱')
  // The page ends before its question is answered.
  await app.reload()
  await openSetting(app, 'account')
  await app.getByTestId('account-deactivate').click()
  await app.getByRole('button', { name: '取消' }).click()
  await expect(app.getByTestId('alert')).toHaveCount(0)
  await expect(app.getByTestId('account-id')).toContainText(properties.username)

  await app.getByTestId('account-deactivate').click()
  // The second click of the pair must do no harm: no loading overlay and no toast may be left
  // behind.
  await app.getByRole('button', { name: '确认' }).dblclick()
  await expect(app.getByTestId('sign-in')).toBeVisible()
  // With the account gone there is nothing to go back to, so the sign-in can't be dismissed.
  await expect(app.getByTestId('sign-in-close')).toHaveCount(0)
  await expect(app.getByTestId('loading-overlay')).toHaveCount(0)
  await expect(app.getByTestId('toast')).toHaveCount(0)
  // Entering with the same address yields another id, which shows that the old account was closed
  // and a new one made.
  expect((await enter(server, email)).properties.id).not.toBe(properties.id)
  await expect.poll(() => keptValues(app)).not.toContain('外婆的菜谱')
})

test('whoever cannot reach the server is told that the account is still there', async ({
  app,
  server,
}) => {
  await openAccount(app, server, 'offline')
  await app.route('**/api/deactivate*', (route) => route.abort())
  await app.getByTestId('account-deactivate').click()
  await app.getByRole('button', { name: '确认' }).click()
  await toast(app, '提交失败，请重试')
  // The sign-in appears although the request never reached the server.
  await expect(app.getByTestId('sign-in')).toBeVisible()
  await app.reload()
  await openSetting(app, 'account')
  // The device stays signed out after a reload, even though closing the account failed.
  await expect(app.getByTestId('sign-in-first')).toBeVisible()
})
