/*
 * Checks that only a 404 among these cases blames the user name, while a refusal, a server fault,
 * an error without a status and an error of another class give the general failure.
 */
import { expect, it } from 'vitest'
import { DoubanRequestError } from '@/search/sites/douban-mobile'
import { doubanUserFailure } from './status-texts'

it.each<[string, unknown, boolean]>([
  ['Douban knows nobody of that name', new DoubanRequestError('', 404), true],
  ['Douban turns the app away', new DoubanRequestError('', 403), false],
  ['Douban has a fault', new DoubanRequestError('', 502), false],
  ['another page answers', new DoubanRequestError('invalid JSON'), false],
  ['nobody answers', new TypeError('offline'), false],
])('the user is missing only when the site says so: %s', (_, error, missing) => {
  expect(doubanUserFailure(error)).toBe(missing ? 'douban_user_not_found' : 'douban_sync_fail')
})
