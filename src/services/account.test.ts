/*
 * Takes accounts from sign-up to closing against a server that runs beside the tests, and judges a
 * step by what the service resolves to and by what the shared store then holds. The first test is
 * one chain: the passwords, the bound email and the tokens of a step feed later ones, so its steps
 * can't change places. The other two bring in broken profile data and a device without room.
 */
import { afterAll, expect, it, vi } from 'vitest'
import { kvStore } from '@/platform/kv-store'
import { closedAccountsAtom, loadClosedAccounts } from '@/state/closed-accounts'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { userSettingAtom } from '@/state/user-setting'
import { startServer } from './server-fixture'

/**
 * Static imports are evaluated before the rest of a module, so the services come in dynamically,
 * once the server has started.
 */
const server = await startServer()
const account = await import('./account')
const { get } = await import('./client')
const profile = await import('./profile')
const registration = await import('./registration')

afterAll(server.stop)

const me = () => store.get(userInfoAtom)

it('leads through the whole life of an account', { timeout: 20_000 }, async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const phone = '13800000001'
  const email = 'li@example.com'
  // The members are evaluated in order: the code is read only after the sending has been answered,
  // so it belongs to this message.
  const sendSms = async () => ({
    phone,
    bizId: (await registration.sendVerifyCode(phone)) || undefined,
    code: await server.lastCode(),
  })

  const form = { ...(await sendSms()), nickname: '小李 & 小王', password: 'first-1' }
  expect(await registration.register({ ...form, code: 'wrong' })).not.toHaveProperty('code', 200)
  expect(await registration.register(form)).toMatchObject({ code: 200 })

  // A 401 on the path `token` refuses the sign-in itself, so the client passes it on without
  // trying a renewal.
  await expect(account.login(phone, 'wrong')).rejects.toThrow('401')
  expect(me()).toMatchObject({ uid: '', status: 'USERS_LOGOUT' })
  const { properties } = await account.login(phone, 'first-1')
  expect(me()).toMatchObject({ uid: properties.id, nickname: '小李 & 小王', phone, wxInfo: {} })

  expect(await profile.modifyAvatar('#DD3B44')).toBe(true)
  expect(await profile.modifyNickname('小李')).toEqual({})
  expect(me()).toMatchObject({ avatar: '#DD3B44', nickname: '小李' })
  const { token = '' } = await registration.sendEmailCode(email)
  await expect(profile.bindEmail(email, '000', token)).rejects.toMatchObject({
    body: { error: expect.stringContaining('code') },
  })
  await profile.bindEmail(email, await server.lastCode(), token)
  expect(me().email).toBe(email)

  expect(await profile.resetPassword('wrong', 'second-2')).toEqual({ error: '密码错误' })
  expect(await profile.resetPassword('first-1', 'second-2')).toEqual({ code: 200 })
  const oldToken = me().access_token
  await account.logout()
  expect(me()).toMatchObject({ uid: '', access_token: '', refresh_token: '', email: '' })
  // `logout` doesn't wait for the server, hence the repeated asking. A plain `fetch` shows the 401
  // that `get` would turn into null.
  await vi.waitFor(async () => {
    const headers = { Authorization: oldToken }
    const answer = await fetch(`${server.address}/api/message/get_count`, { headers })
    expect(answer.status).toBe(401)
  })

  const second = await registration.sendEmailCode(email)
  await account.emailLogin(email, await server.lastCode(), second.token ?? '')
  expect(me().uid).toBe(properties.id)

  const third = await registration.sendEmailCode(email)
  const code = await server.lastCode()
  await registration.emailResetPassword(email, code, third.token ?? '', 'third-3')
  const forgotten = { ...(await sendSms()), password: 'fourth-4' }
  expect(await registration.forgotPassword(forgotten)).toMatchObject({ code: 200 })
  await expect(account.login(email, 'third-3')).rejects.toThrow()
  await account.login(email, 'fourth-4')

  // What the server does not confirm leaves the record on the device.
  await store.set(userInfoAtom, { access_token: 'ended', refresh_token: 'ended' })
  // The 401 for the access token leads to a renewal, which fails too, so the account counts as not
  // closed. The sign-in has ended here all the same and has to be made anew.
  expect(await account.deactivate()).toBe(false)
  expect(store.get(closedAccountsAtom)).toEqual([])
  await account.login(email, 'fourth-4')
  const any = {
    year: -1,
    type: -1,
    status: -2,
    mode: -1,
    thumb: -1,
    shia: -1,
    channel: -1,
  } as const
  // The tab and the label mode both name a label of this user: closing drops that tab and sets the
  // mode to 1, while the tab without a filter stays.
  const filter = { ...any, label: 'mum', desc: '标签：妈妈' }
  const headTabs = [{ key: 'movie' }, { key: 'own', content: '妈妈的书', filter }]
  const labelMode = { own: [{ id: 'mum', content: '妈妈', label: '' }] }
  await store.set(userSettingAtom, { headTabs, labelMode })
  expect(await account.deactivate()).toBe(true)
  expect(store.get(userSettingAtom)).toMatchObject({ headTabs: [{ key: 'movie' }], labelMode: 1 })
  expect(store.get(closedAccountsAtom)).toEqual([properties.id])
  expect(me().uid).toBe('')
  await expect(account.login(email, 'fourth-4')).rejects.toThrow()
  expect(await get('message/get_count')).toBeNull()
})

it('reads a profile whose members are missing', async () => {
  const data = { nickname: null, avatar: null, statistic: '{' }
  vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(Response.json({ code: 200, data }))
  const nothing = { nickname: '', avatar: '', statistic: null, follow: false }
  expect(await profile.getUserDetail('ann')).toEqual(nothing)
})

it('ends a sign-in and an account on a full device', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const enter = async () => {
    const { token = '' } = await registration.sendEmailCode('full@example.com')
    await account.emailLogin('full@example.com', await server.lastCode(), token)
    return me().uid
  }
  await enter()
  const refuse = vi.spyOn(kvStore, 'set').mockRejectedValue(new Error('there is no room left'))
  await account.logout()
  expect(await userInfoAtom.stored()).toMatchObject({ uid: '', access_token: '' })
  refuse.mockRestore()

  const uid = await enter()
  // Here the note of the closing fails, so `deactivate` rejects before it ends the session or asks
  // the server.
  const full = vi.spyOn(kvStore, 'set').mockRejectedValue(new Error('there is no room left'))
  await expect(account.deactivate()).rejects.toThrow('no room')
  expect(me().uid).toBe(uid)
  full.mockRestore()
  // The callback runs after the closing is noted and before the request, so the device fills up in
  // between. Later writes that fail are only logged, and the result stays true.
  expect(await account.deactivate(() => vi.spyOn(kvStore, 'set').mockRejectedValue('full'))).toBe(
    true,
  )
  vi.mocked(kvStore.set).mockRestore()
  // Loading into an emptied list, as a new start would, has to bring the uid back from the device.
  await store.set(closedAccountsAtom, [])
  await loadClosedAccounts()
  expect(store.get(closedAccountsAtom)).toEqual([uid])
})
