/*
 * Drives `searchDaMaiItem` against a replaced `fetch` that hands out prepared answers in order. A
 * successful search takes two requests: one that brings the token cookies and one that is signed
 * with the token. The tests check the cookies, the signature and the hits, and for failures the
 * reason logged and the number of requests made.
 */
import '../../../outside/settings.js'
import { createHash } from 'node:crypto'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { searchDaMaiItem } from './damai'

// Keeps the expected warnings out of the output and records them for the failure cases.
beforeEach(() => void vi.spyOn(console, 'warn').mockReturnValue())
afterEach(() => vi.unstubAllGlobals())

/**
 * Two cookies joined in one header. The comma inside the Expires date shows that commas do not
 * just separate cookies.
 */
const COOKIES =
  '_m_h5_tk=abc_17;Path=/;Expires=Thu, 31 Dec 2026 00:00:00 GMT, _m_h5_tk_enc=def;Path=/'

/** The gateway's answers in turn; the result lists what it was asked. */
function answerWith(...answers: { cookies?: string; body?: object; status?: number }[]) {
  const asked: { url: URL; headers: Headers }[] = []
  vi.stubGlobal('fetch', async (address: string, { headers }: RequestInit) => {
    // The number of requests so far picks the answer, so this must come before the push. Beyond
    // the list, the answer is an empty object with status 200.
    const { cookies, body = {}, status } = answers[asked.length] ?? {}
    asked.push({ url: new URL(address), headers: new Headers(headers) })
    const init = { status, headers: cookies ? { 'Set-Cookie': cookies } : undefined }
    return new Response(JSON.stringify(body), init)
  })
  return asked
}

it('gets a token, signs the search with it and reads the shows', async () => {
  const show = {
    id: 1,
    name: '<b>茶</b>馆',
    verticalPic: '//img/1.jpg',
    actores: '主演：<i>甲</i>；乙, 丙，',
    showTime: '2024.05.01-2024.05.03',
  }
  // The first lacks an id and the second has a blank name, so both are dropped. The third has its
  // cast under `actors` instead of `actores`.
  const others = [{ name: '无号' }, { id: 2, name: ' ' }, { id: 3, name: '雷雨', actors: '丁;戊' }]
  const asked = answerWith(
    { cookies: COOKIES },
    { body: { ret: ['SUCCESS::好'], data: { projectInfo: [show, ...others] } } },
  )
  expect(await searchDaMaiItem('茶 & 馆', 2)).toEqual([
    {
      id: '1',
      title: '茶馆',
      subtitle: '',
      image: 'https://img/1.jpg',
      author: ['甲', '乙', '丙'],
      publisher: '',
      pubdate: '2024-05-01',
      type: 4,
      origin: 'damai',
    },
    expect.objectContaining({ id: '3', image: '', author: ['丁', '戊'], pubdate: '' }),
  ])

  const [first, second] = asked
  expect(first?.headers.get('Cookie')).toBe('')
  expect(second?.headers.get('Cookie')).toBe('_m_h5_tk=abc_17; _m_h5_tk_enc=def')
  const { t, appKey, sign, data = '' } = Object.fromEntries(second?.url.searchParams ?? [])
  // Of the cookie value 'abc_17', just the part before the underscore is signed, together with the
  // time, key and data exactly as sent.
  const signed = createHash('md5').update(`abc&${t}&${appKey}&${data}`).digest('hex')
  expect(sign).toBe(signed)
  expect(data).toBe(
    '{"cityId":0,"longitude":0,"latitude":0,"pageIndex":2,"pageSize":10,"keyword":"茶 & 馆","sourceType":11,"returnItemOption":4,"distanceCityId":"0","option":434,"platform":"8","comboChannel":"2","dmChannel":"stand_in"}',
  )
})

// The number shows how far the search got: one request when the token step fails, two when the
// search itself is answered badly.
it.each([
  ['DaMai anonymous token was not received', 1, [{}]],
  ['DaMai HTTP 503', 1, [{ status: 503 }]],
  ['FAIL::一; FAIL::二', 2, [{ cookies: COOKIES }, { body: { ret: ['FAIL::一', 'FAIL::二'] } }]],
  ['DaMai invalid search response', 2, [{ cookies: COOKIES }, {}]],
])('says why it failed: %s', async (reason, requests, answers) => {
  const asked = answerWith(...answers)
  expect(await searchDaMaiItem('茶馆')).toEqual([])
  expect(asked).toHaveLength(requests)
  expect(vi.mocked(console.warn).mock.lastCall).toContain(reason)
})
