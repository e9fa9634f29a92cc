/*
 * Checks the WeChat wrapper against a mocked platform module. Each test loads its own copy,
 * because the wrapper keeps in a module variable whether the app is registered.
 */
import { beforeEach, expect, it, vi } from 'vitest'

const share = vi.fn()

const load = async (module: object | null) => {
  // Without the reset the import would answer the copy of the test before. doMock is not hoisted,
  // so it can use the argument.
  vi.resetModules()
  vi.doMock('@/platform/wechat', () => ({ WeChat: module, FILE_PICTURE: 'imageFile' }))
  return import('./wechat')
}

beforeEach(() => {
  share.mockReset()
})

it('has no WeChat on a device without it', async () => {
  const wechat = await load(null)
  // A missing SDK throws before the registered flag is set, so the second call fails like the
  // first.
  for (let i = 0; i < 2; i++) await expect(wechat.registerApp('id', '')).rejects.toThrow()
  expect(await wechat.isWXAppInstalled()).toBe(false)
  await expect(wechat.sendAuthRequest('snsapi_userinfo', 'x')).rejects.toThrow()
})

it('counts WeChat as missing until it is registered, and a cancelled share as a failure', async () => {
  const wechat = await load({
    registerApp: vi.fn().mockRejectedValueOnce(new Error('busy')),
    isWXAppInstalled: async () => true,
    shareImage: share,
  })
  expect(await wechat.isWXAppInstalled()).toBe(false)
  await expect(wechat.registerApp('id', '')).rejects.toThrow('busy')
  expect(await wechat.registerApp('id', '')).toBe(true)
  expect(await wechat.isWXAppInstalled()).toBe(true)
  const picture = { type: 'imageFile', imageUrl: '/poster.jpg' } as const
  // Both answers resolve; expectDone turns the -2 into an error, whose message is the code for
  // want of an errStr.
  share.mockResolvedValueOnce({ errCode: 0 }).mockResolvedValueOnce({ errCode: -2 })
  await wechat.shareToTimeline(picture)
  expect(share).toHaveBeenLastCalledWith(expect.objectContaining({ imageUrl: '/poster.jpg' }), 1)
  await expect(wechat.shareToSession(picture)).rejects.toMatchObject({ code: -2, message: '-2' })
})
