/*
 * Checks whose import settings are seen when users change on one device. The accounts show only
 * for the user who wrote last, while doubanSkipComments holds for everybody.
 */
import { beforeEach, expect, it } from 'vitest'
import { importSettingAtom } from './import-settings'
import { store } from './store'
import { userInfoAtom } from './user-info'
import { userSettingAtom } from './user-setting'

const seen = () => {
  const { doubanUserId, doubanAutoSync, wereadApiKey, doubanSkipComments } =
    store.get(importSettingAtom)
  return { doubanUserId, doubanAutoSync, wereadApiKey, doubanSkipComments }
}

// The user comes first, because the writes count for whoever is signed in. All four fields are
// written, so nothing that an earlier test left shows through.
beforeEach(async () => {
  await store.set(userInfoAtom, { uid: 'one' })
  await store.set(importSettingAtom, { doubanUserId: 'lin', doubanAutoSync: true })
  await store.set(importSettingAtom, { wereadApiKey: 'key', doubanSkipComments: true })
})

it('others on the device find no accounts, and the user finds them again', async () => {
  const own = seen()
  expect(own).toEqual({
    doubanUserId: 'lin',
    doubanAutoSync: true,
    wereadApiKey: 'key',
    doubanSkipComments: true,
  })
  const none = { doubanUserId: '', doubanAutoSync: false, wereadApiKey: '' }
  await store.set(userInfoAtom, { uid: 'two' })
  expect(seen()).toEqual({ ...none, doubanSkipComments: true })
  await store.set(userInfoAtom, { uid: 'one' })
  expect(seen()).toEqual(own)

  await store.set(userInfoAtom, { uid: 'two' })
  // A write by "two" takes the settings over: the key and the automatic sync of "one" do not come
  // along, and "one" finds no accounts afterwards.
  await store.set(importSettingAtom, { doubanUserId: 'wang' })
  expect(seen()).toEqual({ ...none, doubanUserId: 'wang', doubanSkipComments: true })
  await store.set(userInfoAtom, { uid: 'one' })
  expect(seen()).toEqual({ ...none, doubanSkipComments: true })
})

it('what an older version has stored counts until somebody else writes', async () => {
  // With no owner noted, "two" sees the "lin" that "one" wrote.
  await store.set(userSettingAtom, { importOwner: undefined })
  await store.set(userInfoAtom, { uid: 'two' })
  expect(seen().doubanUserId).toBe('lin')
})
