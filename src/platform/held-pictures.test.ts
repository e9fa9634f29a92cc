/*
 * Checks when held pictures are let go, with fake time and a stubbed `fetch`, so that no test
 * waits or reaches a network. The module under test is imported inside the tests, once the stubs
 * are in place. It is loaded once, so its map of held pictures lasts from one test to the next.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'

const PICTURE = { uri: '/cover.png', size: { width: 100, height: 150 }, relay: '' }

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('document', { querySelector: () => null })
  vi.stubGlobal('window', { location: { origin: 'https://app.test' } })
})

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it.each([1, 15])(
  'holds no picture that comes after %i s, once nobody wants it',
  async (seconds) => {
    // These bytes are no image, so reducing them fails and the blob is kept as it came.
    const answer = { ok: true, blob: async () => new Blob(['picture']) }
    vi.stubGlobal(
      'fetch',
      () => new Promise((resolve) => setTimeout(() => resolve(answer), seconds * 1000)),
    )
    const { heldPicture, holdPicture } = await import('./held-pictures.web')
    const { address, release } = holdPicture(PICTURE)
    // The hold of 10 s starts here. After 1 s the picture is there before the hold ends; after 15
    // s it comes later, and is dropped on arrival.
    release()
    await vi.advanceTimersByTimeAsync(seconds * 1000)
    expect(await address).toMatch(/^blob:/)
    await vi.advanceTimersByTimeAsync(10_000)
    expect(heldPicture(PICTURE)).toBeUndefined()
  },
)

it('lets go of pictures that a left card still waits for, so that those of the next one come', async () => {
  const asked: string[] = []
  vi.stubGlobal('fetch', async (address: string) => {
    asked.push(new URL(address).searchParams.get('url') ?? '')
    await new Promise((resolve) => setTimeout(resolve, 8000))
    return new Response(null, { status: 502 })
  })
  const { holdPicture } = await import('./held-pictures.web')
  const hold = (uri: string) => {
    const headers = { Referer: 'https://films.test' }
    const picture = holdPicture({ ...PICTURE, uri, headers, relay: 'https://app.test/relay' })
    picture.address.catch(() => {})
    return picture
  }

  const left = Array.from({ length: 20 }, (_, i) => hold(`https://silent.test/${i}`))
  await vi.advanceTimersByTimeAsync(0)
  // Emptying the list leaves only what is asked for from here on.
  const begun = asked.splice(0).length
  expect(begun).toBeLessThan(20)
  // Another card shows the last one, too.
  hold('https://silent.test/19')
  // The last picture had two uses and keeps one, so it is still fetched. The others that wait have
  // none, and fail at their turn without asking.
  for (const picture of left) picture.release()
  hold('https://covers.test/next')
  await vi.advanceTimersByTimeAsync(8000)
  expect(asked).toEqual(['https://silent.test/19', 'https://covers.test/next'])
})
