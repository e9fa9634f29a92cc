import { expect, it } from 'vitest'
import { parseHongguoDetail } from './hongguo'

const pageWith = (series: object) =>
  `<script>window.data = {"a":{},"seriesDetail":${JSON.stringify(series)},"b":{}}</script>`

it('reads the series out of its page, whatever signs its texts hold', () => {
  const page = pageWith({
    series_id: 7,
    series_intro: '他说："}{\\"',
    tags: ['甜宠'],
    celebrities: [{ nickname: '甲' }, { nickname: '' }, null],
    first_visible_time: 1_700_000_000,
    series_episode_info: { episode_total_cnt: 80 },
  })
  expect(parseHongguoDetail(page, '7')).toEqual({
    desc: '他说："}{\\"',
    genre: ['甜宠'],
    pic: '',
    actor: ['甲'],
    director: [],
    scriptwriter: [],
    premiereDate: expect.stringMatching(/^2023-11-1[45]$/),
    episodes: 80,
    isTvSeries: true,
  })
  expect(parseHongguoDetail(page, '8')).toBeNull()
  const end = page.indexOf('甜宠')
  for (const cut of [end, page.indexOf('他说') + 5]) {
    expect(parseHongguoDetail(page.slice(0, cut))).toBeNull()
  }
  expect(parseHongguoDetail(pageWith({ series_id: 7, first_visible_time: 0 }))).toMatchObject({
    premiereDate: '',
    episodes: 0,
  })
})
