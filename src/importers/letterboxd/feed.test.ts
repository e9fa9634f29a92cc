/*
 * Checks the feed reader from the entered user name to the finished film. The HTTP module is
 * replaced by a queue of prepared answers that also records the addresses asked for, so the retry
 * cases need neither network nor real pauses. The remaining cases feed markup and XML straight
 * into the parsers.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import {
  aggregateRssItemsToFilms,
  fetchLetterboxdRss,
  normalizeLetterboxdUsername,
  parseLetterboxdDescription,
  parseLetterboxdRss,
} from './feed'
// Loading them may take longer than a test.
import '@/utils/parsers'

/**
 * Hoisted because the mock factory below is moved above the imports and could not reach an
 * ordinary constant. A number is answered as a status, a string is thrown as an error of that
 * name.
 */
const site = vi.hoisted(() => ({ answers: [] as (number | string)[], asked: [] as string[] }))
vi.mock('@/platform/http', () => ({
  httpRequest: async (address: string) => {
    site.asked.push(address)
    const answer = site.answers.shift()
    if (typeof answer === 'string') throw Object.assign(new Error(answer), { name: answer })
    return { status: answer, text: async () => `body ${answer}` }
  },
}))

// The answers need no reset, since each retry case sets its own.
beforeEach(() => {
  site.asked = []
})

it.each([
  ['@@Lin', 'Lin'],
  [' lin/films?x ', 'lin'],
  ['https://www.letterboxd.com/Lin/film/heat/', 'Lin'],
  ['letterboxd.com/lin', 'lin'],
  [' ', ''],
])('the name in "%s"', (text, name) => {
  expect(normalizeLetterboxdUsername(text)).toBe(name)
})

// Columns are the answers, the expected pauses and the body or error code. In the second row the
// timeout waits 1500 and the refusal, being the second failure, 3000 * 2. Four failures end the
// attempts, and the last one gives the code.
it.each([
  [[429, 429, 429, 200], [3000, 6000, 12000], 'body 200'],
  [['TimeoutError', 403, 200], [1500, 6000], 'body 200'],
  [[404], [], 'NOT_FOUND'],
  [[500], [], 'HTTP'],
  [[403, 429, 403, 429], [3000, 6000, 12000], 'RATE_LIMITED'],
  [['x', 'x', 'x', 'TimeoutError'], [1500, 3000, 4500], 'TIMEOUT'],
])('answers %j', async (answers, pauses, end) => {
  site.answers = [...answers]
  const waited: number[] = []
  const fetched = fetchLetterboxdRss('a b', async (ms) => void waited.push(ms))
  expect(await fetched.catch(({ code }) => code)).toBe(end)
  expect(waited).toEqual(pauses)
  expect(site.asked[0]).toBe('https://letterboxd.com/a%20b/rss/')
})

it('asks for nobody without a name', async () => {
  await expect(fetchLetterboxdRss(' @ ')).rejects.toMatchObject({ code: 'NOT_FOUND', status: 404 })
  expect(site.asked).toEqual([])
})

/**
 * The line break inside the text and the unsupported script tag are deliberate: words are kept,
 * that tag is not.
 */
const REVIEW = `<p><img src=" https://a.example/1.jpg "/></p> <p><em>This review may contain spoilers.</em></p>
  <p>One &amp; <em>two</em><br />three</p><p>four <script>five</script></p>`

it('reads poster, spoiler notice and paragraphs of a review', async () => {
  expect(await parseLetterboxdDescription(REVIEW, true)).toEqual({
    posterUrl: 'https://a.example/1.jpg',
    hasSpoiler: true,
    reviewText: 'One & two three\nfour five',
    reviewHtml: '<p>One &amp; <em>two</em><br/>three</p><p>four five</p>',
  })
})

// Only a lone sentence with a full date counts as no review. The last row opens 90,000 tags and
// closes none.
it.each([
  ['<p>Watched on Sunday September 14, 2025.</p>', undefined],
  ['<p>Watched on a plane, and loved it.</p>', 'Watched on a plane, and loved it.'],
  ['<i>'.repeat(90_000), undefined],
])('the review in %.60s', async (html, text) => {
  expect((await parseLetterboxdDescription(html, true)).reviewText).toBe(text)
})

const entry = (guid: string, more: string) =>
  `<item><guid>letterboxd-${guid}</guid><letterboxd:filmTitle>Heat</letterboxd:filmTitle>
   <letterboxd:filmYear>1995</letterboxd:filmYear>${more}</item>`

// The list entry is dropped. The 9 is out of range, so 4.5 from the older entry becomes the
// rating, and that entry takes its day from the publication date.
it('makes one film of its viewings', async () => {
  const items = await parseLetterboxdRss(`<rss><channel>
    ${entry('list-1', '')}
    ${entry(
      'review-3',
      `<letterboxd:watchedDate>2025-03-01</letterboxd:watchedDate><letterboxd:memberRating>9</letterboxd:memberRating>
      <tmdb:movieId>949</tmdb:movieId><tmdb:tvId>1</tmdb:tvId><description><![CDATA[${REVIEW}]]></description>`,
    )}
    ${entry('watch-2', `<pubDate>Sat, 01 Feb 2025 10:00:00 +0000</pubDate><letterboxd:memberRating>4.5</letterboxd:memberRating><tmdb:movieId>949</tmdb:movieId>`)}
    </channel></rss>`)
  const [film, ...others] = aggregateRssItemsToFilms(items)
  expect(others).toEqual([])
  expect(film).toMatchObject({
    name: 'Heat',
    year: '1995',
    tmdbId: '949',
    mediaType: 'movie',
    rating: 4.5,
    watchedDates: ['2025-03-01', '2025-02-01'],
    watchKeys: ['letterboxd-review-3', '2025-03-01', 'letterboxd-watch-2', '2025-02-01'],
    reviews: [{ key: 'letterboxd-review-3', text: 'One & two three\nfour five' }],
  })
})
