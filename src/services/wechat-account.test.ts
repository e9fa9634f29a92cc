/*
 * Runs the WeChat sign-in and the binding of another account against a started server, while a
 * replaced fetch plays WeChat's own host. One test carries the state on: the sign-in sets the uid
 * that the binding and both refusals must leave as it was.
 */
import { afterAll, expect, it, vi } from 'vitest'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { proofOf, startServer } from './server-fixture'

const server = await startServer()
/**
 * Imported only once the server has started; a static import would be evaluated before that.
 */
const { WECHAT_API_HOST } = await import('@/constants/settings')
const { renewWxAuth, wxAuth } = await import('./wechat-account')

afterAll(server.stop)

const codeOf = (openid: string) => `${openid}:${proofOf('wechat', openid)}`

it('signs in with WeChat, binds another account of it and reports refusals', async () => {
  const log = vi.spyOn(console, 'warn').mockReturnValue()
  const realFetch = globalThis.fetch
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (input, init) => {
    const { origin, pathname, searchParams } = new URL(String(input))
    // Other requests go to the fetch kept before the spy, as calling the global one here would end
    // in this mock again.
    if (origin !== WECHAT_API_HOST) return realFetch(input, init)
    const openid = searchParams.get('openid')
    const known = pathname === '/sns/userinfo' && searchParams.get('access_token')
    const user = { openid, nickname: `微信 ${openid}`, sex: 0, unionid: 'u', headimgurl: '' }
    return Response.json(known && openid !== 'stranger' ? user : { errcode: 40003 })
  })

  expect(await wxAuth(codeOf('wx-ann'))).toHaveProperty('properties.nickname', '微信 wx-ann')
  const { uid, wxInfo } = store.get(userInfoAtom)
  expect(wxInfo).toMatchObject({ openId: 'wx-ann', nickname: '微信 wx-ann', unionid: 'u' })

  expect(await renewWxAuth(codeOf('wx-ann-2'))).toBe(true)
  expect(store.get(userInfoAtom)).toMatchObject({ uid, wxInfo: { openId: 'wx-ann-2' } })
  // The code passes the server, but WeChat's errcode makes findWechatUser throw before anything is
  // saved.
  await expect(renewWxAuth(codeOf('stranger'))).rejects.toThrow('40003')
  await expect(wxAuth('wx-ann:forged')).rejects.toThrow()
  expect(store.get(userInfoAtom).uid).toBe(uid)
  expect(JSON.stringify(log.mock.calls)).not.toContain(proofOf('wechat', 'stranger'))
})
