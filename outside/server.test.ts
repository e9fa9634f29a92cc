import { beforeAll, expect, it } from 'vitest'
import { type Outside, startOutside } from './server.js'
import { find } from './shelf.js'

let outside: Outside

beforeAll(async () => {
  outside = await startOutside()
  return () => outside.stop()
})

const ask = (address: string, init: RequestInit = {}): Promise<Response> => {
  const { host, pathname, search } = new URL(address)
  const headers = { 'X-Outside-Host': host, 'User-Agent': 'Mozilla/5.0 (test)', ...init.headers }
  return fetch(outside.address + pathname + search, { ...init, headers })
}

const setMood = (query: string) => fetch(`${outside.address}/mood?${query}`, { method: 'POST' })

it.each([
  ['part of a title', '太阳', []],
  ['a title without its marks', '塞尔达传说旷野', ['塞尔达传说：旷野之息']],
  ['several words', 'zelda 王国', ['塞尔达传说：王国之泪']],
  ['words of title and people', '三体 刘慈欣', ['三体', '三体Ⅱ', '三体Ⅲ']],
  ['nothing', ' ', []],
])('finds works by %s', (_name, keyword, titles) => {
  const found = find(keyword, ({ kind }) => kind === 'book' || kind === 'game')
  expect(found.map(({ title }) => title)).toEqual(titles)
})

it('leads from an ISBN to the page of its book, whose cover is there', async () => {
  const page = await (await ask('https://book.douban.com/isbn/9787536692930/')).text()
  const cover = /og:image" content="([^"]+)/.exec(page)?.[1] ?? ''
  const picture = await ask(cover.replace('.jpg', '.webp'))
  expect(picture.headers.get('content-type')).toBe('image/svg+xml')
  expect(await picture.text()).toContain('三体')
})

it('lets one site be in trouble while the others are well', async () => {
  const bangumi = () => ask('https://api.bgm.tv/v0/subjects/400320')
  expect((await setMood('site=bangumi&mood=down&status=429')).status).toBe(200)
  expect((await bangumi()).status).toBe(429)
  expect((await ask('https://www.douban.com/search?q=a')).status).toBe(200)

  await setMood('site=bangumi&mood=gone')
  await expect(bangumi()).rejects.toThrow()
  await setMood('site=bangumi&mood=nonsense')
  await expect((await bangumi()).json()).rejects.toThrow()
  await setMood('site=bangumi&mood=stalled')
  const stalled = await ask('https://api.bgm.tv/v0/subjects/400320', {
    signal: AbortSignal.timeout(200),
  })
  await expect(stalled.text()).rejects.toThrow()

  await setMood('site=all&mood=well')
  expect((await (await bangumi()).json()).name_cn).toBe('葬送的芙莉莲')
  expect((await setMood('site=bangumi&mood=cheerful')).status).toBe(400)
})
