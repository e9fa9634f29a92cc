/*
 * Checks the podcast search, the details and the episode lists against canned answers of the
 * catalogue and of one feed, then the small parsers on their own. The handler given to
 * `serveSites` picks the answer by host, and the list it returns shows which requests were made.
 * The last cases guard the running time on malformed feeds.
 */
import { afterEach, expect, it, vi } from 'vitest'
import {
  extractPodcastDescription,
  getApplePodCastDetail,
  getApplePodCastEpisodes,
  getPodcastEpisodesFromFeed,
  mergeEpisodes,
  parseEpisodeDuration,
  parsePodcastEpisodes,
  searchApplePodCastItem,
} from './apple-podcasts'
import { serveSites } from './site-fixture'

afterEach(() => vi.unstubAllGlobals())

/**
 * The summary should win over the short description, the item with a blank title should vanish,
 * and the last item has neither date nor length.
 */
const FEED = `<rss><channel><title>忽左忽右</title>
<description>短</description>
<itunes:summary><![CDATA[<p>第一段 &amp;lt;</p><p>第二<br/>段</p>]]></itunes:summary>
<item><title><![CDATA[一]]></title><pubDate>Mon, 01 May 2023 07:00:00 GMT</pubDate>
  <itunes:duration>45:30</itunes:duration></item>
<item><title> </title><itunes:duration>9</itunes:duration></item>
<item><title>二</title></item>
</channel></rss>`

const PODCAST = {
  wrapperType: 'track',
  collectionId: 77,
  collectionName: '忽左忽右',
  artistName: 'JustPod',
  artworkUrl100: 'http://a.example/100.jpg',
  releaseDate: '2023-05-01T07:00:00Z',
  trackCount: 300,
  primaryGenreName: '播客',
  genres: ['播客', '历史'],
  feedUrl: 'https://feed.example/77',
}

it('finds podcasts on the first page', async () => {
  const asked = serveSites(() => ({ results: [PODCAST] }))
  expect(await searchApplePodCastItem('忽左 忽右', 1)).toEqual([
    {
      id: '77',
      title: '忽左忽右',
      image: 'https://a.example/100.jpg',
      author: ['JustPod'],
      type: 3,
      pubdate: '2023',
      origin: 'applepodcast',
    },
  ])
  const term = encodeURIComponent('忽左 忽右')
  expect(asked[0]?.url.search).toBe(`?term=${term}&media=podcast&country=cn&limit=20`)
  // The second page is empty without a request, so the count below stays at one.
  expect(await searchApplePodCastItem('忽左忽右', 2)).toEqual([])
  expect(asked).toHaveLength(1)
})

it('describes a podcast in the words of its feed', async () => {
  serveSites(({ host }) => (host === 'feed.example' ? FEED : { results: [PODCAST] }))
  // `&amp;lt;` is unescaped only once, to `&lt;`, because `&amp;` is replaced after `&lt;`. The
  // genre 播客 is left out as every podcast has it.
  expect(await getApplePodCastDetail({ did: '77', image: '' })).toEqual({
    desc: '第一段 &lt;\n第二\n段',
    pic: 'https://a.example/100.jpg',
    genre: ['历史'],
    episodes: 300,
    releaseDate: '2023-05-01',
  })
  // The reading stops at the first item, so an episode's description is not taken for the
  // podcast's.
  const onlyInItem = '<channel><item><description>一集</description></item></channel>'
  expect(extractPodcastDescription(onlyInItem)).toBe('')
})

it('lists the newest episodes, then those of the feed', async () => {
  // 1801500 ms are 1801.5 seconds, rounded to 1802.
  const episode = { wrapperType: 'podcastEpisode', trackName: ' 三 ', trackTimeMillis: 1801500 }
  serveSites(({ host }) =>
    host === 'feed.example'
      ? FEED
      : { results: [PODCAST, episode, { ...episode, trackName: '' }, null] },
  )
  // The podcast's own entry supplies the feed address but is no episode; the unnamed episode and
  // the null are skipped.
  const { episodes, feedUrl } = await getApplePodCastEpisodes(77)
  expect(episodes).toEqual([{ title: '三', pubDate: '', duration: 1802 }])
  // 45:30 is 45 * 60 + 30 = 2730 seconds; a missing length counts as 0.
  expect(await getPodcastEpisodesFromFeed(feedUrl)).toEqual([
    { title: '一', pubDate: 'Mon, 01 May 2023 07:00:00 GMT', duration: 2730 },
    { title: '二', pubDate: '', duration: 0 },
  ])
})

it('adds only episodes that the list lacks', () => {
  const [a, b, c] = ['A', 'B', 'C'].map((title) => ({ title, pubDate: '', duration: 0 }))
  // New episodes are compared with the current list only, not with each other, so both copies of C
  // stay.
  if (a && b && c) expect(mergeEpisodes([a, b], [b, c, c])).toEqual([a, b, c, c])
})

// An empty part counts as zero, so 1::5 is (1 * 60 + 0) * 60 + 5 = 3605. A part that is no number
// spoils the whole length, which becomes 0.
it.each([
  ['01:02:03', 3723],
  ['1800', 1800],
  ['12.4', 12],
  ['1::5', 3605],
  ['1:xx', 0],
  ['abc', 0],
  ['', 0],
])('reads the length %s', (text, seconds) => {
  expect(parseEpisodeDuration(text)).toBe(seconds)
})

it.each([
  ['<channel>'],
  ['<item><title>'],
  ['<channel><description><![CDATA['],
  ['<channel><description><'],
])('a feed full of %s holds nothing up', (start) => {
  // Repeats the last opening piece, such as `<title>`, 100,000 times without closing it. A pattern
  // that searched to the end from each would take quadratic time.
  const feed = `${start}${start.slice(start.lastIndexOf('<')).repeat(100_000)}</description></channel>`
  // Counts the processor time of this process, so waiting does not add to it.
  const from = process.cpuUsage()
  extractPodcastDescription(feed)
  expect(parsePodcastEpisodes(feed)).toEqual([])
  // Microseconds of work, whatever else the machine does.
  expect(process.cpuUsage(from).user).toBeLessThan(1_500_000)
})
