import type { Locator, Page, Route } from '@playwright/test'
import { addressOf, codeFor, enter, signIn as signInByMail } from './accounts.js'
import { expect, loseAnswer, test, toast } from './app.js'

const PHONE_FORM = ['password', 'confirmation', 'phone', 'captcha', 'code'] as const

async function openSignIn(app: Page, mode: 'email' | 'password') {
  await app.getByTestId('sign-in-tip').click()
  await app.getByTestId(`sign-in-${mode}`).click()
}

async function signIn(app: Page, account: string, password: string) {
  const screen = app.getByTestId('sign-in')
  await screen.getByTestId('account').fill(account)
  await screen.getByTestId('password').fill(password)
  await app.keyboard.press('Enter')
}

const expectSignedIn = async (app: Page) => {
  await expect(app.getByTestId('tab-bar')).toBeVisible()
  await expect(app.getByTestId('sign-in')).toHaveCount(0)
  await expect(app.getByTestId('sign-in-tip')).toHaveCount(0)
}

/** Goes through the form by the keyboard alone, up to the code of the SMS. */
async function proveNumber(app: Page, screen: Locator, phone: string, password: string) {
  const captcha = (await screen.getByTestId('verification-code').textContent()) ?? ''
  for (const [index, text] of [password, password, phone, captcha.toLowerCase()].entries()) {
    await app.keyboard.type(text)
    await app.keyboard.press('Enter')
    await expect(screen.getByTestId(PHONE_FORM[index + 1] ?? '')).toBeFocused()
  }
  await screen.getByTestId('code-send').click()
  await toast(app, '验证码已发送')
}

test('a new user registers, loses the password, sets another and signs in with it', async ({
  app,
  server,
}) => {
  const phone = '13800000001'
  await openSignIn(app, 'password')

  await app.getByTestId('to-register').press('Enter')
  const register = app.getByTestId('register')
  await register.getByTestId('phone').focus()
  await app.keyboard.insertText('+86 138-0000 0001')
  await expect(register.getByTestId('phone')).toHaveValue(phone)
  await register.getByTestId('phone').fill('')
  await register.getByTestId('consent').press('Space')
  await register.getByTestId('nickname').fill('书虫')
  await app.keyboard.press('Enter')
  await proveNumber(app, register, phone, 'first-one')
  await register.getByTestId('code').fill(await codeFor(server, phone))
  await loseAnswer(app, '**/api/user/register')
  await app.keyboard.press('Enter')
  await toast(app, '抱歉，注册失败')
  await register.getByTestId('register-submit').click()
  await toast(app, '注册成功')
  await expect(register).toHaveCount(0)

  await app.getByTestId('to-forgot-password').click()
  const forgot = app.getByTestId('forgot-password')
  await forgot.getByTestId('password').click()
  await proveNumber(app, forgot, phone, 'second-one')
  await forgot.getByTestId('code').fill(await codeFor(server, phone))
  await forgot.getByTestId('forgot-password-submit').click()
  await toast(app, '修改成功')
  await expect(forgot).toHaveCount(0)

  await app.getByTestId('consent').click()
  await signIn(app, phone, 'first-one')
  await toast(app, '用户名或密码错误')
  // The keys go on from the field, whatever has lain over it.
  await expect(app.getByTestId('loading-overlay')).toHaveCount(0)
  await app.keyboard.press('Tab')
  await expect(app.getByTestId('password-eye')).toBeFocused()
  await signIn(app, phone, 'second-one')
  await expectSignedIn(app)
  await app.reload()
  await expectSignedIn(app)
})

test('an e-mail code signs in, after a wrong one and a lost answer too', async ({
  app,
  server,
}) => {
  const email = addressOf('reader')
  await openSignIn(app, 'email')
  await app.getByTestId('consent').click()
  await app.keyboard.press('Tab')
  await app.getByTestId('email').fill(email)
  await app.keyboard.press('Enter')
  const field = app.getByTestId('email-code')
  await expect(field).toBeFocused()
  // The browser must not send the form itself.
  await app.keyboard.press('Enter')
  const code = await codeFor(server, email)
  await field.focus()
  await app.keyboard.type(code === '000000' ? '111111' : '000000')
  await toast(app, '验证码错误或已过期')
  await expect(field).toHaveValue('')
  await expect(field).toBeFocused()
  await loseAnswer(app, '**/api/email/token')
  await app.keyboard.type(code)
  await toast(app, '发送失败，请稍后重试')
  await app.evaluate((text) => {
    // As it comes out of a mail.
    document.execCommand('insertText', false, ` ${text.slice(0, 3)} - ${text.slice(3)} `)
  }, code)
  await expectSignedIn(app)
  // One more Enter opens nothing.
  await expect(app.locator(':focus')).toHaveRole('main')
})

test('a password is set by e-mail', async ({ app, server }) => {
  const email = addressOf('forgetful')
  await enter(server, email)
  await openSignIn(app, 'password')
  await app.getByTestId('to-forgot-password').click()
  await app.getByTestId('reset-by-email').click()
  const reset = app.getByTestId('email-reset-password')
  await reset.getByTestId('email').fill(email)
  await reset.getByTestId('code-send').click()
  await expect(reset.getByTestId('code-send')).toHaveText(/^(60|59|58)s$/)
  await reset.getByTestId('password').fill('by-e-mail')
  await reset.getByTestId('code').fill('12')
  await reset.getByTestId('email-reset-submit').click()
  await toast(app, '验证码错误或已过期')
  await reset.getByTestId('code').fill(await codeFor(server, email))
  await reset.getByTestId('email-reset-submit').click()
  await toast(app, '密码已重置')
  await app.getByTestId('consent').click()
  await signIn(app, email, 'by-e-mail')
  await expectSignedIn(app)
})

test('a picture code is good until the next SMS may be asked for', async ({ page }) => {
  await page.clock.install()
  await page.goto('/')
  await page.getByTestId('policy-agree').click()
  await openSignIn(page, 'password')
  await page.getByTestId('to-forgot-password').click()
  const forgot = page.getByTestId('forgot-password')
  const picture = forgot.getByTestId('verification-code')
  const send = forgot.getByTestId('code-send')
  await forgot.getByTestId('password').click()
  await proveNumber(page, forgot, '13800000002', '123456')
  const first = (await picture.textContent()) ?? ''
  await expect(send).toHaveText('60s')
  await page.clock.runFor(50_000)
  await expect(picture).toHaveText(first)
  await page.clock.runFor(12_000)
  await expect(send).toHaveText('获取验证码')
  await expect(picture).not.toHaveText(first)
  await forgot.getByTestId('code').fill('123456')
  await forgot.getByTestId('forgot-password-submit').click()
  await toast(page, '校验码不正确')
})

test('without the consent nothing is sent', async ({ page }) => {
  const asked: string[] = []
  page.on('request', (request) => {
    if (request.url().includes('/api/')) asked.push(request.url())
  })
  const dialog = page.getByTestId('policy-dialog')
  await page.goto('/')
  await expect(dialog).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(dialog).toHaveCount(0)

  await openSignIn(page, 'password')
  await signIn(page, 'somebody', 'secret')
  await toast(page, '登录需先同意隐私政策')
  await dialog.getByTestId('policy-view-agreement').click()
  await page.getByTestId('policy-document-confirm').click()
  await expect(dialog.getByTestId('policy-agreement')).toBeVisible()
  await dialog.getByTestId('policy-agree').click()
  await signIn(page, 'somebody', 'secret')
  await toast(page, '登录需先同意隐私政策')
  await expect(dialog).toHaveCount(0)
  expect(asked).toEqual([])

  await page.getByTestId('consent-policies').click()
  await dialog.getByTestId('policy-disagree').click()
  await expect(page.getByTestId('sign-in-email')).toBeVisible()
  await expect(page.getByTestId('sign-in-close')).toHaveCount(0)
  await page.reload()
  await expect(dialog).toBeVisible()
})

const bad: Record<string, (route: Route) => Promise<void>> = {
  'is gone': (route) => route.abort(),
  refuses: (route) => route.fulfill({ status: 500 }),
  'names no user': (route) => route.fulfill({ json: { access_token: 'x', refresh_token: 'y' } }),
}
for (const [what, answer] of Object.entries(bad)) {
  test(`a server that ${what} is told to whoever signs in`, async ({ app }) => {
    await app.route('**/api/**', answer)
    await openSignIn(app, 'password')
    await app.getByTestId('consent').click()
    await signIn(app, 'somebody', 'secret')
    await toast(app, '用户名或密码错误')
    await expect(app.getByTestId('password')).toHaveValue('secret')
  })
}

test('a slow server is waited for, and the messages need not answer', async ({ app, server }) => {
  const email = addressOf('patient')
  await app.route('**/message/get_count*', (route) => route.abort())
  await app.route('**/api/email/**', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1500))
    await route.continue()
  })
  await openSignIn(app, 'email')
  await app.getByTestId('consent').click()
  await app.getByTestId('email').fill(email)
  await app.getByTestId('email-send').click()
  await expect(app.getByTestId('loading-overlay')).toBeVisible()
  await app.getByTestId('email-code').waitFor()
  await app.getByTestId('email-code').fill(await codeFor(server, email))
  await expect(app.getByTestId('loading-overlay')).toBeVisible()
  await expectSignedIn(app)
})

test('a code that does not come can be sent again after a minute', async ({ app, server }) => {
  const email = addressOf('again')
  await app.clock.install()
  await openSignIn(app, 'email')
  await app.getByTestId('consent').click()
  await app.getByTestId('email').fill(email)
  await app.getByTestId('email-send').click()
  const again = app.getByTestId('email-again')
  await expect(again).toHaveText(/^重新发送 \(\d\ds\)$/)
  const first = await codeFor(server, email)
  await app.getByTestId('email-code').fill('12')
  await app.clock.runFor(61_000)
  await expect(again).toHaveText('重新发送')
  await again.click()
  await expect(again).toHaveText(/^重新发送 \(\d\ds\)$/)
  await expect(app.getByTestId('email-code')).toHaveValue('')
  await expect.poll(() => codeFor(server, email)).not.toBe(first)
  await app.getByTestId('email-code').fill(await codeFor(server, email))
  await expectSignedIn(app)
})

test('a start without a network does not ask a signed-in user to sign in', async ({
  app,
  server,
}) => {
  await app.getByTestId('sign-in-tip').click()
  await signInByMail(app, server, 'away')
  await expectSignedIn(app)
  await app.route('**/api/**', (route) => route.abort())
  const asked = app.waitForEvent('requestfailed', (request) =>
    request.url().includes('message/get_count'),
  )
  await app.reload()
  await asked
  await app.waitForTimeout(500)
  await expect(app.getByTestId('toast').filter({ hasText: '请先登录' })).toHaveCount(0)
})
