/*
 * Checks that reloads during a drawing are merged into one that follows it, and that a failed
 * drawing does not block the next. The mocked home screen lets the test decide when the first
 * drawing ends.
 */
import { expect, test, vi } from 'vitest'
import type { DrawWidget } from './home-screen'
import { drawWidgetsWith, NmWidget } from './home-widget'

/**
 * Vitest moves `vi.mock` above the imports, so what its factory uses must be hoisted too.
 */
const screen = vi.hoisted(() => ({ show: vi.fn<(draw: DrawWidget) => Promise<void>>() }))
vi.mock('./home-screen', () => ({ homeScreen: { folder: null, ...screen } }))

test('a burst of reloads draws once more after the drawing under way, from the latest texts', async () => {
  const scene = { width: 1, height: 1, words: '', ground: [], marks: [] }
  const drawn: unknown[] = []
  drawWidgetsWith(async (_occasion, texts) => {
    drawn.push(texts)
    return scene
  })
  const occasion = { widget: 'NomraYear', width: 1, height: 1, now: new Date() } as const
  let finish = () => {}
  screen.show.mockImplementationOnce(async (draw) => {
    await new Promise<void>((resolve) => {
      finish = resolve
    })
    await draw(occasion)
    throw new Error('no room')
  })
  screen.show.mockImplementation(async (draw) => void (await draw(occasion)))

  await NmWidget?.sendMessageWithString('score', 'old')
  const first = NmWidget?.reload()
  // The first drawing has read its texts once `show` is called. Were "new" sent earlier, it could
  // end up in that drawing.
  await vi.waitFor(() => expect(screen.show).toHaveBeenCalledTimes(1))
  await NmWidget?.sendMessageWithString('score', 'new')
  // The first of these queues a drawing behind the one under way, and the second gets the same
  // promise: three reloads, two drawings.
  const others = [NmWidget?.reload(), NmWidget?.reload()]
  finish()
  await expect(first).rejects.toThrow('no room')
  await Promise.all(others)
  expect(drawn).toEqual([{ score: 'old' }, { score: 'new' }])
})
