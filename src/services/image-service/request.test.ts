/*
 * Tests how a poster is asked for, how the answer is judged and how a picture is fetched from its
 * address. The HTTP call is a mock, phone.ask: most tests give it an answer and look at the result
 * or at what was sent. One test passes it on to the browser's version, which goes through a test
 * server's relay to a local outside server. The helper request() fills in a complete order, of
 * which each test replaces only what it is about.
 */
import { createCanvas, loadImage } from '@napi-rs/canvas'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { files } from '@/platform/files'
import * as browser from '@/platform/http.web'
import { type Outside, startOutside } from '../../../outside/server'
import { startTestServer } from '../../../server/test-server'
import { IMAGE_SERVICE_MODEL_IDS, normalizeImageServiceBaseUrl } from './models'
import { downloadDrawnImage, requestDrawnImage } from './request'

// The reference picture lies in the files of the test, so it is read from there.
vi.mock('@/platform/photos', () => ({
  readBase64: async (path: string) => Buffer.from(await files.readBytes(path)).toString('base64'),
}))

/**
 * Calls of vi.mock are moved above the imports, where an ordinary constant would not be set yet;
 * vi.hoisted moves this one along.
 */
const phone = vi.hoisted(() => ({ ask: vi.fn() }))
vi.mock('@/platform/http', () => ({ httpRequest: phone.ask, setRelay: () => {} }))

const referenceUri = `${files.cache}board.jpg`
const { OPENAI, SEEDREAM } = IMAGE_SERVICE_MODEL_IDS

/**
 * The blanks around the key matter: error texts must hide "sk-any" even though the key was given
 * as " sk-any ".
 */
const request = (more: object = {}) =>
  requestDrawnImage({
    apiKey: ' sk-any ',
    baseUrl: 'https://draws.test/v1/',
    referenceUri,
    prompt: 'STYLE (journal, version 1): "title": "三体"',
    signal: new AbortController().signal,
    ...more,
  })

beforeAll(async () => {
  const board = createCanvas(300, 500)
  board.getContext('2d').fillRect(0, 0, 300, 500)
  await files.write(referenceUri, new Uint8Array(await board.encode('jpeg')))
})

const answer = (status: number, body: unknown) => {
  // A text goes out as it is, so a test can also answer with something that is no JSON.
  const text = typeof body === 'string' ? body : JSON.stringify(body)
  phone.ask.mockResolvedValue({ status, text: async () => text })
}

// What this answers would be called after the test.
beforeEach(() => void phone.ask.mockReset())

it.each([
  [' HTTPS://a.test/v\r\n1///\n', 'HTTPS://a.test/v1'],
  ['http://10.0.0.2:8000', 'http://10.0.0.2:8000'],
  ['a.test/v1', null],
  ['ftp://a.test', null],
  ['https://', null],
  [undefined, null],
])('reads the address %j as %j', async (baseUrl, clean) => {
  if (clean) {
    expect(normalizeImageServiceBaseUrl(baseUrl)).toBe(clean)
  } else {
    // A bad address has to be refused before anything is sent.
    await expect(request({ baseUrl: baseUrl ?? '' })).rejects.toThrow('invalid_base_url')
    expect(phone.ask).not.toHaveBeenCalled()
  }
})

// The picture may lie under "data" or under "output.results". An address that is not of the web is
// not taken, and an answer without a picture fails although its status is 200.
it.each([
  [
    { data: [{ b64_json: 'AA', url: 'https://a.test/1' }] },
    { base64: 'AA', url: 'https://a.test/1' },
  ],
  [{ output: { results: [{ url: 'https://a.test/1' }] } }, { base64: '', url: 'https://a.test/1' }],
  [{ data: [{ url: 'file:///etc/passwd' }] }, null],
  [{ data: [] }, null],
  [[], null],
  [null, null],
])('takes the picture out of %j', async (body, image) => {
  answer(200, body)
  if (image) expect(await request()).toEqual({ ...image, extension: 'jpg' })
  else await expect(request()).rejects.toThrow('incompatible_response')
})

// A 403 is about the key even when its code speaks of a model, but a 429 whose code names the
// model is about the model, not the rate. A 400 counts for the model when its text says the model
// is unsupported, whatever the capitals or line breaks; merely naming the model is not enough. The
// service's words are passed on with the key replaced by "…", and a page of HTML gives none.
it.each([
  [403, { error: { code: 'model_forbidden' } }, 'auth', ''],
  [404, 'no JSON', 'model', ''],
  [429, { output: { error: { code: 'ModelBusy' } } }, 'model', ''],
  [400, { message: 'The Model a\nis UNSUPPORTED' }, 'model', 'The Model a\nis UNSUPPORTED'],
  [
    400,
    { error: { message: 'invalid size for this model' } },
    'request',
    'invalid size for this model',
  ],
  [413, {}, 'too_large', ''],
  [429, { output: { message: 'slow down, sk-any!' } }, 'rate_limit', 'slow down, …!'],
  [500, '<h1>sk-any', 'request', ''],
  [302, '', 'request', ''],
])('takes %i %j for "%s"', async (status, body, message, providerMessage) => {
  answer(status, body)
  await expect(request()).rejects.toMatchObject({ message, status, providerMessage })
})

// JavaScript engines may quote the text in the error of JSON.parse, and a service may have
// repeated the key in that text.
it('repeats no answer that cannot be read', async () => {
  answer(200, 'sk-any')
  const failure = await request().catch((error: Error) => error)
  expect(failure).toBeInstanceOf(SyntaxError)
  expect(String(failure)).not.toContain('sk-any')
})

/**
 * Puts the real path of the browser in place of the mock: a user signs in at the test server, and
 * the token opens its relay. The relay's address is relative, so the window gets the server's
 * location. The outside server must be running already, as the test server is told its address.
 */
async function throughRelay(outside: Outside) {
  const { address, enter } = await startTestServer({ standIn: outside.address })
  const { access_token } = await enter('lin@example.com')
  vi.stubGlobal('window', { location: new URL(address) })
  browser.setRelay({ address: '/relay', token: async () => access_token })
  phone.ask.mockImplementation(browser.httpRequest)
}

// The sizes are those that models.ts asks for, so the order has to reach the service unchanged.
it.each([
  [OPENAI, 'sk-any', [1248, 1872]],
  [SEEDREAM, 'sk-link', [2048, 3072]],
])('gets a poster of %s in the browser', async (modelId, apiKey, size) => {
  const outside = await startOutside()
  try {
    await throughRelay(outside)
    const mood = (query: string) =>
      fetch(`${outside.address}/mood?site=image-service&${query}`, { method: 'POST' })
    await mood('mood=slow&seconds=0')
    const baseUrl = 'https://draws.test/v1'
    const { base64, url } = await request({ modelId, apiKey, baseUrl })
    // The picture comes in the answer itself or as an address. Either way it is decoded, which
    // also shows that the bytes arrived whole.
    const bytes = base64
      ? Buffer.from(base64, 'base64')
      : Buffer.from(await downloadDrawnImage({ url, apiKey, baseUrl }))
    const { width, height } = await loadImage(bytes)
    expect([width, height]).toEqual(size)

    // The service repeats the wrong key in its message, and it must be hidden on this way too.
    await expect(request({ modelId, apiKey: 'sk-wrong' })).rejects.toMatchObject({
      message: 'auth',
      providerMessage: 'Incorrect API key provided: ….',
    })
    for (const [apiKey, message] of [
      ['sk-model', 'model'],
      ['sk-quota', 'rate_limit'],
      ['sk-large', 'too_large'],
    ]) {
      await expect(request({ modelId, apiKey })).rejects.toThrow(message)
    }

    // Long enough for the next order to be still open when the caller gives up.
    await mood('mood=slow&seconds=60')
    const caller = new AbortController()
    const given = request({ modelId, signal: caller.signal })
    const counts = async () => (await (await fetch(outside.address)).json()).asked
    // One poster, one wrong key, three other failures and this order make six; fetching a picture
    // is not counted. Giving up before the sixth has arrived would leave nothing for the service
    // to notice.
    await vi.waitFor(async () => expect((await counts()).asked).toBe(6), 5000)
    caller.abort()
    await expect(given).rejects.toMatchObject({ name: 'AbortError' })
    // The service must see the connection close, not only the caller its error. That takes a
    // moment, so the count is asked for repeatedly.
    await vi.waitFor(async () => expect(await counts()).toEqual({ asked: 6, hungUp: 1 }), 5000)
  } finally {
    await outside.stop()
  }
})

// The key goes only where scheme, host and port are those of the base address. Plain http, port
// 8443 or another host get none, and neither does a text that is no address.
it.each([
  ['https://draws.test/files/1.jpg', 'Bearer sk-any'],
  ['http://draws.test/files/1.jpg', undefined],
  ['https://draws.test:8443/files/1.jpg', undefined],
  ['https://storage.test/1.jpg', undefined],
  ['no address', undefined],
])('shows the key to %s: %s', async (url, key) => {
  phone.ask.mockResolvedValue({ status: 200, bytes: async () => new Uint8Array(3) })
  await downloadDrawnImage({ url, apiKey: 'sk-any', baseUrl: 'https://draws.test/v1' })
  // The headers are in the second argument of the first call.
  expect(phone.ask.mock.calls[0][1].headers.Authorization).toBe(key)
})

it('asks again for a picture that is paid for, unless it is refused', async () => {
  // The download pauses between its attempts, and the test must not wait for that.
  vi.useFakeTimers()
  const picture = new Uint8Array(3)
  const answerWith = (status: number) => ({ status, bytes: async () => picture })
  // The first download uses up the lost connection, the 503 and the 200; the 403 is left for the
  // second.
  phone.ask
    .mockRejectedValueOnce(new Error('the connection was lost'))
    .mockResolvedValueOnce(answerWith(503))
    .mockResolvedValueOnce(answerWith(200))
    .mockResolvedValueOnce(answerWith(403))
  const url = 'https://storage.test/1.jpg'
  const download = downloadDrawnImage({ url })
  await vi.advanceTimersByTimeAsync(10_000)
  expect(await download).toBe(picture)
  // The clock is not moved here, so the refusal has to come without a pause.
  await expect(downloadDrawnImage({ url })).rejects.toMatchObject({ status: 403 })

  phone.ask.mockRejectedValue(new Error('offline'))
  // The failure is caught before the clock moves, or it would count as unhandled while the timers
  // run.
  const failure = downloadDrawnImage({ url }).catch(String)
  // Attempts come to an end: within five minutes the last error reaches the caller.
  await vi.advanceTimersByTimeAsync(5 * 60_000)
  expect(await failure).toBe('Error: offline')
  vi.useRealTimers()
})
