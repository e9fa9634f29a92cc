/*
 * Checks what the Apple and Huawei sign-ins yield for the server, using fake facilities in place
 * of the platform ones. Good sign-ins must carry the proof and some nickname; cancelled, empty or
 * unproven ones must reject.
 */
import { expect, test } from 'vitest'
import type { AppleAccount } from '@/platform/apple'
import type { HuaweiAccount } from '@/platform/huawei'
import { askApple, askHuawei } from './identity'

const li = { givenName: 'Ming', familyName: 'Li' }
const appleAccount: AppleAccount = {
  user: 'a1',
  identityToken: 'proof',
  email: null,
  fullName: li,
}

/**
 * An Error makes the sign-in itself reject; otherwise the given members override the complete
 * account above.
 */
const apple = (account: Partial<AppleAccount> | Error, authorized = true) => ({
  signIn: async () => {
    if (account instanceof Error) throw account
    return { ...appleAccount, ...account }
  },
  isAuthorized: async () => authorized,
})

// Both names are joined with a space and trimmed: "Ming " becomes "Ming", and two nulls leave an
// empty text, which gives way to the fallback name.
test.each([
  [li, 'Ming Li'],
  [{ givenName: 'Ming', familyName: null }, 'Ming'],
  [{ givenName: null, familyName: null }, 'Nomra用户'],
  [null, 'Nomra用户'],
])('Apple names %o: %s', async (fullName, nickname) => {
  expect(await askApple(apple({ fullName }))).toEqual({
    appleId: 'a1',
    identityToken: 'proof',
    email: '',
    nickname,
  })
})

test.each([
  ['cancelled', apple(new Error('cancelled'))],
  ['without a proof', apple({ identityToken: null })],
  ['withdrawn', apple({}, false)],
])('an Apple sign-in that is %s fails', async (_what, facility) => {
  await expect(askApple(facility)).rejects.toThrow()
})

const huawei = (signIn: () => Promise<HuaweiAccount | null>) => ({
  isAvailable: async () => 0,
  signIn,
})

test('Huawei names the user, with a name or without', async () => {
  const proof = { unionId: 'h1', idToken: 'proof' }
  const named = await askHuawei(huawei(async () => ({ ...proof, displayName: '小明' })))
  expect(named).toMatchObject({ ...proof, nickname: '小明' })
  // An empty display name counts as none.
  const nameless = await askHuawei(huawei(async () => ({ ...proof, displayName: '' })))
  expect(nameless.nickname).toBe('Nomra用户')
})

// A null account is read as an empty object, so it fails the same check as one without `idToken`.
test.each([
  ['cancelled', async () => Promise.reject(new Error('cancelled'))],
  ['empty', async () => null],
  ['without a proof', async () => ({ unionId: 'h1' })],
])('a Huawei sign-in that is %s fails', async (_what, signIn) => {
  await expect(askHuawei(huawei(signIn))).rejects.toThrow()
})
