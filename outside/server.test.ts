import { load } from 'cheerio/slim'
import { beforeAll, expect, it } from 'vitest'
import { type Outside, startOutside } from './server.js'
import { find } from './shelf.js'
import { REVIEWS, reviewAddress } from './sites/weread.js'

let outside: Outside

// Vitest runs the returned function after the last test of the file.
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
  // The kinds are narrowed so that films or series of the same name don't get into the expected
  // titles, whose order counts too.
  const found = find(keyword, ({ kind }) => kind === 'book' || kind === 'game')
  expect(found.map(({ title }) => title)).toEqual(titles)
})

it('leads from an ISBN to the page of its book, whose cover is there', async () => {
  const page = await (await ask('https://book.douban.com/isbn/9787536692930/')).text()
  const cover = /og:image" content="([^"]+)/.exec(page)?.[1] ?? ''
  // Asks for another format than the page names, and gets the drawing all the same. Had the page
  // no cover, the empty address would already throw in `ask`.
  const picture = await ask(cover.replace('.jpg', '.webp'))
  expect(picture.headers.get('content-type')).toBe('image/svg+xml')
  expect(await picture.text()).toContain('三体')
})

it('lets one site be in trouble while the others are well', async () => {
  const bangumi = () => ask('https://api.bgm.tv/v0/subjects/400320')
  expect((await setMood('site=bangumi&mood=down&status=429')).status).toBe(200)
  expect((await bangumi()).status).toBe(429)
  expect((await ask('https://www.douban.com/search?q=a')).status).toBe(200)

  // Three kinds of failure, told apart by where they show: `gone` breaks the request itself,
  // `nonsense` answers with a body that isn't JSON, and `stalled` sends its headers but not the
  // rest, so only reading the text fails, once the 200 ms are over.
  await setMood('site=bangumi&mood=gone')
  await expect(bangumi()).rejects.toThrow()
  await setMood('site=bangumi&mood=nonsense')
  await expect((await bangumi()).json()).rejects.toThrow()
  await setMood('site=bangumi&mood=stalled')
  const stalled = await ask('https://api.bgm.tv/v0/subjects/400320', {
    signal: AbortSignal.timeout(200),
  })
  await expect(stalled.text()).rejects.toThrow()

  // Puts every site right again for the tests that follow. The unknown mood after it is refused
  // before anything is changed.
  await setMood('site=all&mood=well')
  expect((await (await bangumi()).json()).name_cn).toBe('葬送的芙莉莲')
  expect((await setMood('site=bangumi&mood=cheerful')).status).toBe(400)
})

it('is in trouble for as many answers as asked, and says when to come back', async () => {
  await setMood('site=bangumi&mood=down&status=429&retryAfter=2&answers=2')
  const answers: (number | string | null)[][] = []
  // One after another, since the mood counts answers: two are in trouble, the third is well and
  // has no `retry-after`. Nothing is left to set back.
  for (let i = 0; i < 3; i++) {
    const { status, headers } = await ask('https://api.bgm.tv/v0/subjects/400320')
    answers.push([status, headers.get('retry-after')])
  }
  expect(answers).toEqual([
    [429, '2'],
    [429, '2'],
    [200, null],
  ])
})

it("shows WeRead's reviews, whose books the book site suggests where it has them", async () => {
  const found: [string, string | undefined][] = []
  for (const review of REVIEWS) {
    const page = load(await (await ask(reviewAddress(review))).text())
    const title = page('.book_title').text()
    // Cuts from the first opening bracket to the last closing one, so 三体（全集典藏版）(科幻) is searched as
    // 三体.
    const query = encodeURIComponent(title.replace(/[(（].*[)）]/, ''))
    const books: { title: string; author_name?: string }[] = await (
      await ask(`https://book.douban.com/j/subject_suggest?q=${query}`)
    ).json()
    const author = page('.book_description').text()
    // A suggestion counts only if its author fits as well; otherwise the title is undefined, as
    // expected of the last review.
    found.push([title, books.find(({ author_name }) => author_name?.includes(author))?.title])
    expect(page('.quote_text').text()).toBe(review.quote ?? '')
  }
  expect(found).toEqual([
    ['围城', '围城'],
    ['三体（全集典藏版）(科幻)', '三体'],
    ['活着', '活着'],
    ['窗外的第七只猫', undefined],
  ])
  const robot = { headers: { 'User-Agent': 'curl' } }
  expect((await ask(reviewAddress(REVIEWS[0]), robot)).status).toBe(403)
})

it('shows things to scan, with sound bar codes', async () => {
  const page = load(await (await fetch(`${outside.address}/scan`)).text())
  const drawings = page('img')
    .toArray()
    .map((image) => Buffer.from(page(image).attr('src')?.split(',')[1] ?? '', 'base64').toString())
  // Only bar codes have thirteen digits in monospace beneath them; other drawings give an empty
  // array and drop out.
  const numbers = drawings.flatMap((drawing) => /monospace.*>(\d{13})</.exec(drawing)?.[1] ?? [])
  expect(numbers.length).toBeGreaterThan(5)
  for (const number of numbers) {
    // The check of EAN-13: digits weigh 1 and 3 in turn, and the sum must end in 0. For
    // 9787999999997 that is 60 + 3 * 50 = 210.
    const sum = [...number].reduce((sum, digit, i) => sum + Number(digit) * (i % 2 ? 3 : 1), 0)
    // The number is compared along with the remainder so that a failure shows which code is wrong.
    expect([number, sum % 10]).toEqual([number, 0])
  }
})
