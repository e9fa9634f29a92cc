import '../../../outside/settings.js'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { SOURCES } from '../catalogues'
import { ENDLESS, serveSites } from './site-fixture'

beforeEach(() => void vi.spyOn(console, 'warn').mockReturnValue())
afterEach(() => vi.unstubAllGlobals())

const searchOf = (label: string, type: keyof typeof SOURCES) => {
  const source = SOURCES[type].find((source) => source.label === label)
  if (!source) throw new Error(`there is no ${label}`)
  return source.search
}

const WORD = '%E4%B8%89%20%E4%BD%93'
const SERVES_ONE_PAGE = ''

it.each<[string, keyof typeof SOURCES, first: string, second: string]>([
  ['红果短剧', 2, `/api/search/result?query=${WORD}`, `/api/search/result?query=${WORD}&page=2`],
  [
    '时光网',
    2,
    `/mtime-search/search/unionSearch?keyword=${WORD}&searchType=0&pageSize=20&pageIndex=1`,
    `/mtime-search/search/unionSearch?keyword=${WORD}&searchType=0&pageSize=20&pageIndex=2`,
  ],
  ['猫眼', 2, `/apollo/ajax/search?kw=${WORD}&cityId=-1&stype=0`, SERVES_ONE_PAGE],
  ['猫眼', 5, `/myshow/ajax/search/0;k=${WORD};st=0;p=1;s=20;tft=0`, SERVES_ONE_PAGE],
  ['IMDB', 2, `/suggestion/x/${WORD}.json`, SERVES_ONE_PAGE],
  [
    '喜马拉雅',
    3,
    `/revision/search/main?kw=${WORD}&core=all&spellchecker=true&page=1`,
    SERVES_ONE_PAGE,
  ],
  ['酷我音乐', 3, `/newh5app/api/mobile/v1/search/all?key=${WORD}`, SERVES_ONE_PAGE],
  ['极客时间', 3, '/serv/v3/search', SERVES_ONE_PAGE],
  [
    '漫播',
    3,
    `/api/v448/search/page/content/new?keyWord=${WORD}&pageNo=1&sign=${process.env.EXPO_PUBLIC_MANBO_SIGN}&pageSize=20&type=5`,
    SERVES_ONE_PAGE,
  ],
  [
    '猫耳',
    3,
    `/dramaapi/search?input_word=${WORD}&page=1&s=${WORD}&page_size=18&type=5`,
    SERVES_ONE_PAGE,
  ],
  [
    '微信阅读',
    1,
    `/web/search/global?keyword=${WORD}&maxIdx=0&fragmentSize=12&count=5`,
    SERVES_ONE_PAGE,
  ],
  ['起点', 1, `/so/${WORD}.html`, SERVES_ONE_PAGE],
  [
    '晋江',
    1,
    `/search/search_ajax.php?action=search&keywords=${WORD}&type=1&version=4&getfull=1`,
    SERVES_ONE_PAGE,
  ],
  ['长佩', 1, `/webapi/search/novels?k=${WORD}&page=1`, SERVES_ONE_PAGE],
  ['亚马逊', 1, `/s?k=${WORD}&i=stripbooks&page=1`, `/s?k=${WORD}&i=stripbooks&page=2`],
  [
    'goodreads',
    1,
    `/search/search?q=${WORD}&include_social_shelving_info=true&include_book_description=true&format=xml&page=1&per_page=20&key=${process.env.EXPO_PUBLIC_GOODREADS_KEY}`,
    SERVES_ONE_PAGE,
  ],
  ['七猫', 1, `/search/index/?keyword=${WORD}`, SERVES_ONE_PAGE],
  [
    '番茄',
    1,
    `/api/author/search/search_book/v1?filter=127%2C127%2C127%2C127&page_count=10&page_index=0&query_type=0&query_word=${WORD}`,
    `/api/author/search/search_book/v1?filter=127%2C127%2C127%2C127&page_count=10&page_index=1&query_type=0&query_word=${WORD}`,
  ],
  ['秀动', 4, '/api/hw/000000000000', SERVES_ONE_PAGE],
  ['IGDB', 5, `/search_autocomplete_all?q=${WORD}`, SERVES_ONE_PAGE],
  [
    '美团点评',
    5,
    `/an/gear/dpmapp/api/search/searcInnerModuleResult?keyword=${WORD}&dpid=${process.env.EXPO_PUBLIC_MTDP_DEVICE_ID}&moduleType=56&cityId=1`,
    SERVES_ONE_PAGE,
  ],
  ['明星大侦探', 5, `/playbook/filter?keyword=${WORD}&limit=30&page=0`, SERVES_ONE_PAGE],
])('%s (%i) is asked as it expects', async (label, type, first, second) => {
  // Signed queries come back as they are.
  const asked = serveSites(({ host, search }) =>
    host === 'signer.example' ? search.slice(1) || 'signature' : 404,
  )
  const search = searchOf(label, type)
  for (const [page, expected] of [first, second].entries()) {
    asked.length = 0
    expect(await search('三 体', page + 1)).toEqual([])
    const { pathname, search: query } = asked.at(-1)?.url ?? { pathname: '', search: '' }
    expect(pathname + query).toBe(expected)
  }
})

const song = { id: 1, name: 'A&nbsp;B&nbsp;C', artist_name: '甲&nbsp;乙', album_name: '专&nbsp;辑' }
const album = {
  albumId: 10,
  title: '集',
  coverPath: 'http://c/1',
  nickname: '甲',
  createdAt: 1.7e12,
}
const film = {
  id: 1,
  nm: '片',
  enm: 'Film',
  img: 'http://p0/w.h/1.jpg',
  star: '',
  dir: '甲',
  rt: '',
}
const product = {
  id: 1,
  title: '<em>三</em>个<em>体</em>',
  subtitle: '',
  cover: 'c',
  author_name: '甲',
}
const drama = {
  series_id: 7,
  series_title: 'ABC重生',
  category_list: [{ name: '甲' }, {}, { name: '乙' }],
}

it.each<[string, keyof typeof SOURCES, answer: object | string, hits: object[]]>([
  [
    '红果短剧',
    2,
    {
      searchList: [
        { doc_type: 5, video_data: { ...drama, series_id: 6 } },
        null,
        { doc_type: 23, video_data: drama },
        { doc_type: 23, name: 'abc', video_data: { series_id: 7 } },
        { doc_type: 23, name: '重生之A B', video_data: { series_id: 8 } },
      ],
    },
    [
      {
        id: '7',
        title: 'ABC重生',
        image: '',
        author: [],
        type: 2,
        pubdate: '',
        origin: 'hongguo',
        description: '甲 · 乙',
      },
    ],
  ],
  [
    '猫眼',
    2,
    { movies: { list: [film, { ...film, star: '乙,丙' }] } },
    [undefined, ['乙', '丙']].map((author) => ({
      id: 1,
      title: '片',
      subtitle: 'Film',
      image: 'https://p0/1.jpg',
      author,
      publisher: '甲',
      pubdate: '',
      type: 2,
      origin: 'maoyan',
    })),
  ],
  [
    'IMDB',
    2,
    { d: [{ id: 'nm1', l: 'Jane', s: 'Actor, Film' }] },
    [
      {
        id: 'nm1',
        title: 'Jane',
        image: '',
        author: ['Actor', 'Film'],
        pubdate: '',
        type: 2,
        origin: 'imdb',
      },
    ],
  ],
  [
    '喜马拉雅',
    3,
    {
      data: { track: { docs: [{ ...album, id: 7, albumTitle: '辑' }] }, album: { docs: [album] } },
    },
    [{ id: 10 }, { id: '10_7', publisher: '辑' }].map((own) => ({
      title: '集',
      image: 'https://c/1',
      author: ['甲'],
      pubdate: '2023',
      type: 3,
      origin: 'ximalay',
      ...own,
    })),
  ],
  [
    '酷我音乐',
    3,
    {
      data: {
        music: [song, { ...song, album_name: '别的' }],
        rcm: [{ name: '专 辑', pic: 'c', publish: '2001-01-01' }],
      },
    },
    [
      { publisher: '专 辑', image: 'c', pubdate: '2001' },
      { publisher: '别的', image: '', pubdate: '' },
    ].map((own) => ({
      id: 1,
      title: 'A B C',
      author: ['甲 乙'],
      type: 3,
      origin: 'kuwo',
      ...own,
    })),
  ],
  [
    '秀动',
    4,
    { data: { list: [{ product }, { product: { ...product, id: '' } }] } },
    [
      {
        id: 1,
        title: '三个体',
        subtitle: '',
        image: 'c',
        author: ['甲'],
        pubdate: '',
        type: 4,
        origin: 'showstart',
      },
    ],
  ],
  ['漫播', 3, { b: { searchStructureNewRespList: [{ itemType: 2, timelineItemResp: [1] }] } }, []],
  [
    'goodreads',
    1,
    '<r><work><id>1</id><best_book><id>2</id><title> T </title></best_book></work><work/></r>',
    [{ id: '1', title: 'T', image: '', author: [''], pubdate: '', type: 1, origin: 'goodreads' }],
  ],
  [
    '七猫',
    1,
    '<ul class="qm-mod"><li><div class="pic"><a href="/x"><img src=" c "></a></div><div class="txt"><i class="s-tit">书</i></div></ul>',
    [{ id: '', title: '书', image: 'c', author: [''], pubdate: '', type: 1, origin: 'qimao' }],
  ],
])('%s (%i) gives what its entries hold, and no more', async (label, type, answer, hits) => {
  serveSites(({ host }) => (host === 'signer.example' ? 'signature' : answer))
  expect(await searchOf(label, type)('abc', 1)).toEqual(hits)
})

it.each<[string, keyof typeof SOURCES, answer: object | string]>([
  ['时光网', 2, { data: { movies: [{ movieId: 1, name: '片', actors: [], directors: [] }] } }],
  ['IMDB', 2, { d: [{ id: 'tt1', l: 'Film' }] }],
  ['酷我音乐', 3, { data: { music: [song] } }],
  ['IGDB', 5, { game_suggest: [{ id: 1, name: 'Game' }] }],
  ['美团点评', 5, { data: { viewItemList: [{ data: '{"scriptId":1' }] } }],
  ['七猫', 1, '<ul class="qm-mod"><li><div class="pic"><a href="/shuku/1/"></a></div></ul>'],
])('%s (%i) gives nothing when an entry is none of its own', async (label, type, answer) => {
  serveSites(() => answer)
  expect(await searchOf(label, type)('abc', 1)).toEqual([])
})

it('a search that waits for a signature in vain asks no further', async () => {
  vi.useFakeTimers()
  const asked = serveSites(() => ENDLESS)
  const hits = searchOf('喜马拉雅', 3)('三体', 1)
  await vi.advanceTimersByTimeAsync(10_000)
  vi.useRealTimers()
  expect(await hits).toEqual([])
  expect(asked).toHaveLength(1)
})
