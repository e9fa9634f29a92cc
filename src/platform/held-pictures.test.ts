import { afterEach, expect, it, vi } from 'vitest'

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it('lets go of pictures that a left card still waits for, so that those of the next one come', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('window', { location: new URL('https://nomra.test/') })
  vi.stubGlobal('document', { querySelector: () => null })
  const asked: string[] = []
  const slow = async (address: string) => {
    asked.push(new URL(address).searchParams.get('url') ?? '')
    await new Promise((resolve) => setTimeout(resolve, 8000))
    return new Response(null, { status: 502 })
  }
  vi.stubGlobal('fetch', slow)
  const { holdPicture } = await import('./held-pictures.web')
  const hold = (uri: string) => {
    const picture = holdPicture({
      uri,
      size: { width: 50, height: 70 },
      headers: { Referer: 'https://films.test' },
      relay: 'https://nomra.test/relay',
    })
    picture.address.catch(() => {})
    return picture
  }

  const left = Array.from({ length: 20 }, (_, i) => hold(`https://silent.test/${i}`))
  await vi.advanceTimersByTimeAsync(0)
  const begun = asked.splice(0).length
  expect(begun).toBeLessThan(20)
  // Another card shows the last one, too.
  hold('https://silent.test/19')
  for (const picture of left) picture.release()
  hold('https://covers.test/next')
  await vi.advanceTimersByTimeAsync(8000)
  expect(asked).toEqual(['https://silent.test/19', 'https://covers.test/next'])
})
