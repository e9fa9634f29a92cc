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
    const answer = { ok: true, blob: async () => new Blob(['picture']) }
    vi.stubGlobal(
      'fetch',
      () => new Promise((resolve) => setTimeout(() => resolve(answer), seconds * 1000)),
    )
    const { heldPicture, holdPicture } = await import('./held-pictures.web')
    const { address, release } = holdPicture(PICTURE)
    release()
    await vi.advanceTimersByTimeAsync(seconds * 1000)
    expect(await address).toMatch(/^blob:/)
    await vi.advanceTimersByTimeAsync(10_000)
    expect(heldPicture(PICTURE)).toBeUndefined()
  },
)
