/*
 * Checks how the Douban requests end, how long they take and how often they are repeated.
 * `outcome` runs a call under fake timers and reports its result or error, the simulated time and
 * the number of requests. The last test looks at the addresses and referrers instead.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import {
  getDoubanInterests,
  getDoubanRss,
  getDoubanSubjectDetail,
  getDoubanUser,
  searchDoubanSuggest,
} from './douban-mobile'
import { ENDLESS, serveSites } from './site-fixture'

// With fake timers, pauses of a minute and more pass at once and can be measured to the
// millisecond.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/** How a call ends, and after how many milliseconds and requests. */
async function outcome(run: () => Promise<unknown>, answers: Parameters<typeof serveSites>[0]) {
  const asked = serveSites(answers)
  const start = Date.now()
  let took = 0
  // Turning a rejection into a value lets one helper report both endings, and handles it before
  // the timers run.
  const end = run()
    .catch((error: unknown) => error)
    .finally(() => {
      took = Date.now() - start
    })
  // Must come before awaiting `end`: nothing else moves the clock, so a call that pauses would
  // never finish.
  await vi.runAllTimersAsync()
  return { end: await end, took, requests: asked.length }
}

const user = () => getDoubanUser('li')

// Refusals pause 10, 20 and 40 seconds, together 70,000 ms over four requests. Endless answers
// cost four timeouts of 15 seconds and three pauses of 2, together 66,000 ms. A film's detail is
// asked without retries, so its 403 ends at once.
it.each([
  ['403 each time', user, () => 403, { message: /^HTTP 403 for /, status: 403 }, 70_000, 4],
  ['404', user, () => 404, { status: 404 }, 0, 1],
  ['an endless answer', user, () => ENDLESS, { name: 'TimeoutError' }, 66_000, 4],
  ['no JSON', user, () => '<p>', { message: /^invalid JSON from /, status: undefined }, 0, 1],
  ['403 for a film', () => getDoubanSubjectDetail('1'), () => 403, { status: 403 }, 0, 1],
  [
    'suggestions that are no list',
    () => searchDoubanSuggest('花'),
    () => ({}),
    { message: /^unexpected suggest response for 花$/ },
    0,
    1,
  ],
])('fails after %s', async (_case, run, answers, error, took, requests) => {
  const result = await outcome(run, answers)
  expect(result).toMatchObject({ took, requests })
  // The message is a pattern, which `toMatchObject` would not match against a string, so it is
  // checked apart. Cases without one accept any non-empty message.
  const { message = /./, ...members } = { message: undefined, ...error }
  expect(result.end).toMatchObject(members)
  expect(result.end).toHaveProperty('message', expect.stringMatching(message))
})

it('asks again once Douban has calmed down', async () => {
  let count = 0
  const answers = () => {
    count += 1
    return count === 1 ? 429 : '<rss/>'
  }
  const result = await outcome(() => getDoubanRss('li'), answers)
  expect(result).toEqual({ end: '<rss/>', took: 10_000, requests: 2 })
})

// The page in the referrer has two forms, so 'doing' shares 'done', while the query keeps the
// status itself.
it.each([
  ['mark', 'todo'],
  ['doing', 'done'],
  ['done', 'done'],
] as const)('asks for the works marked %s from their own page', async (status, page) => {
  const asked = serveSites(() => ({ interests: [], total: 0 }))
  expect(await getDoubanInterests('li/../x', 'book', status)).toEqual({ interests: [], total: 0 })
  // The default lets a missing request show up as a failed expectation rather than an error while
  // unpacking.
  const [{ url, headers } = { url: undefined, headers: undefined }] = asked
  expect(url?.pathname).toBe('/rexxar/api/v2/user/li%2F..%2Fx/interests')
  expect(url?.search).toContain(`type=book&status=${status}&start=0&count=50&`)
  expect(headers?.get('Referer')).toMatch(new RegExp(`/people/li%2F..%2Fx/book/${page}$`))
})
