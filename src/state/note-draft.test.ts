/*
 * Follows one stored key through the sign-ins of two users. Reading picks the draft whose owner is
 * signed in, and writing replaces that owner's draft while keeping the others, so the stored form
 * changes between a list and a single draft.
 */
import { expect, test } from 'vitest'
import { kvStore } from '@/platform/kv-store'
import { draftFeedAtom, forgetDraft } from './note-draft'
import { store } from './store'
import { userInfoAtom } from './user-info'

const signIn = (uid: string) => store.set(userInfoAtom, { uid })
const draft = () => store.get(draftFeedAtom)

test('each user of the device finds the own draft', async () => {
  await kvStore.set('draftFeed', '{"feed":"<p>林</p>","owner":"lin"}')
  await signIn('chen')
  await draftFeedAtom.load()
  expect(draft()).toBe('')
  await store.set(draftFeedAtom, { feed: '<p>陈</p>', owner: 'chen' })
  await signIn('lin')
  expect(draft()).toMatchObject({ feed: '<p>林</p>' })
  await store.set(draftFeedAtom, '')
  expect(draft()).toBe('')
  // Older versions know no list.
  expect(await kvStore.get('draftFeed')).toBe('{"feed":"<p>陈</p>","owner":"chen"}')
  await signIn('chen')
  expect(draft()).toMatchObject({ feed: '<p>陈</p>' })
  await signIn('')
  // Nobody is signed in by now, so the owner is named outright. With the last draft gone, the
  // empty text is stored.
  await forgetDraft('chen')
  expect(await kvStore.get('draftFeed')).toBe('""')
})
