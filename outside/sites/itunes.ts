/*
 * Plays a podcast catalogue with search and lookup, together with the feeds that its entries point
 * to. Both sides compute their episodes from the work and today's date instead of storing them, so
 * catalogue and feed agree on titles, dates and lengths. The podcast id ties them together: it is
 * in the search results, in the lookup and in the feed's address.
 */
import { ITUNES_BASE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { find, idAt, ofKind, workAt } from '../shelf.js'
import { escapeText, json, type Site, xml } from '../site.js'
import type { Work } from '../works/work.js'

/**
 * Ids are made and resolved from this one start; the two must stay the same for lookups and feed
 * addresses to find their work.
 */
const START = 1_400_000_000
const DAY = 24 * 60 * 60_000
const FEEDS = 'https://feed.xyzfm.space'
const FEED_LENGTH = 300

const TOPICS = [
  '夏天的夜市',
  '一座图书馆的一百年',
  '为什么我们还写信',
  '地铁末班车上的人',
  '老照片里的城市',
  '第一份工作',
  '厨房里的化学',
  '搬家这件事',
  '听见海的地方',
  '一个人的旅行',
  '怎样读一本厚书',
  '春天从哪里来',
  '失眠者俱乐部',
]

interface Episode {
  title: string
  date: Date
  seconds: number
}

/** The newest first; one comes out every week, the last of them yesterday. */
function episodesOf({ id, language, episodes = 0, minutes = 60 }: Work, limit: number): Episode[] {
  // On the 10th, by UTC, this gives 23:00 on the 8th, which is 07:00 on the 9th in China. Being at
  // least 25 hours back, no episode lies in the future.
  const yesterday = new Date().setUTCHours(23, 0, 0, 0) - 2 * DAY
  // Lengths vary around the work's usual minutes by -450 to +449 seconds, fixed by the number:
  // episode 10 of a 60-minute podcast lasts 3600 + 70 - 450 = 3220 seconds. A work without
  // episodes gives an empty list.
  return Array.from({ length: Math.min(limit, episodes) }, (_, i) => {
    const number = episodes - i
    // The topic hangs on the number and the work, not on the place in the list, so an episode
    // keeps its title whatever the limit.
    const topic = TOPICS[(number + id) % TOPICS.length]
    return {
      title: language === 'zh' ? `Vol.${number} ${topic}` : `Episode ${number}`,
      date: new Date(yesterday - i * 7 * DAY),
      seconds: minutes * 60 + ((number * 97) % 900) - 450,
    }
  })
}

export const artwork = (work: Work, size: number): string =>
  `https://is1-ssl.mzstatic.com/image/thumb/Podcasts/v4/${coverName(work)}.jpg/${size}x${size}bb.jpg`

export const podcastId = (work: Work): number => idAt(START, work)

const feedOf = (work: Work): string => `${FEEDS}/${podcastId(work)}.xml`

/**
 * The release date is that of the newest episode; without episodes it is undefined and drops out
 * of the JSON.
 */
const podcast = (work: Work) => ({
  wrapperType: 'track',
  kind: 'podcast',
  artistName: work.by.join(' / '),
  collectionId: podcastId(work),
  trackId: podcastId(work),
  collectionName: work.title,
  trackName: work.title,
  feedUrl: feedOf(work),
  artworkUrl100: artwork(work, 100),
  artworkUrl600: artwork(work, 600),
  releaseDate: episodesOf(work, 1)[0]?.date.toISOString(),
  trackCount: work.episodes,
  country: 'CHN',
  primaryGenreName: work.genre[0],
  genreIds: ['26'],
  genres: [...work.genre, '播客'],
})

/**
 * The place in the list counts from the newest, so the total less that place is the episode's
 * number: with 120 episodes, the first has an id ending in 120. The factor leaves three digits for
 * it.
 */
const episode = (work: Work, { title, date, seconds }: Episode, i: number) => ({
  wrapperType: 'podcastEpisode',
  kind: 'podcast-episode',
  collectionId: podcastId(work),
  collectionName: work.title,
  trackId: podcastId(work) * 1000 + (work.episodes ?? 0) - i,
  trackName: title,
  releaseDate: date.toISOString(),
  trackTimeMillis: seconds * 1000,
})

/**
 * Writes 3725 seconds as 01:02:05.
 */
const clock = (seconds: number): string =>
  [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60]
    .map((part) => String(part).padStart(2, '0'))
    .join(':')

function feed(work: Work) {
  const items = episodesOf(work, FEED_LENGTH).map(
    ({ title, date, seconds }) => `<item>
<title>${escapeText(title)}</title>
<description><![CDATA[<p>${title}</p>]]></description>
<pubDate>${date.toUTCString()}</pubDate>
<itunes:duration>${clock(seconds)}</itunes:duration>
</item>`,
  )
  return xml(`<rss version="2.0" xmlns:itunes="http://www.itunes.com/dtds/podcast-1.0.dtd">
<channel>
<title>${escapeText(work.title)}</title>
<description><![CDATA[<p>${work.synopsis}</p><p>主播：${work.by.join('、')}</p>]]></description>
<itunes:author>${escapeText(work.by.join(', '))}</itunes:author>
<itunes:image href="${artwork(work, 600)}"/>
${items.join('\n')}
</channel>
</rss>`)
}

/** The search and lookup services of Apple's catalogue, and the podcasts' own feeds. */
export const itunes: Site = {
  name: 'itunes',
  bases: [ITUNES_BASE, FEEDS],
  answer({ path, query }) {
    const isPodcast = ofKind('podcast')
    // A limit that is missing, zero or not a number becomes 50.
    const limit = Number(query.get('limit') || 50)
    if (path === '/search') {
      const results = find(query.get('term') ?? '', isPodcast)
        .slice(0, limit)
        .map(podcast)
      return json({ resultCount: results.length, results })
    }
    // A lookup names the podcast in its query, a feed in its path, as in /1400000001.xml.
    const work = workAt(START, query.get('id') ?? /^\/(\d+)\.xml$/.exec(path)?.[1])
    if (path === '/lookup') {
      const episodes =
        work && query.get('entity') === 'podcastEpisode'
          ? episodesOf(work, limit).map((entry, i) => episode(work, entry, i))
          : []
      // The podcast itself comes before its episodes and is not counted in the limit, so a limit
      // of 5 can bring 6 results. An unknown id gives an empty list, where a feed gives no answer.
      const results = work && isPodcast(work) ? [podcast(work), ...episodes] : []
      return json({ resultCount: results.length, results })
    }
    return work && isPodcast(work) ? feed(work) : undefined
  },
}
