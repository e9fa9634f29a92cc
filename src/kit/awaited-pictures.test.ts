import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { AwaitedPictures } from './awaited-pictures'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function watch(pictures: AwaitedPictures) {
  const report = vi.fn()
  void pictures.settled().then(report)
  return report
}

test('a card is ready once its last picture is, also when one makes way for another', async () => {
  const pictures = new AwaitedPictures()
  const [small, other] = [pictures.wait(), pictures.wait()]
  const ready = watch(pictures)
  other()
  small()
  const next = pictures.wait()
  await vi.advanceTimersByTimeAsync(9000)
  expect(ready).not.toHaveBeenCalled()
  next()
  await vi.advanceTimersByTimeAsync(0)
  expect(ready).toHaveBeenCalled()
})

test('it waits on as long as pictures come, and ten seconds for one that does not', async () => {
  const pictures = new AwaitedPictures()
  const slow = [1, 2, 3].map(() => pictures.wait())
  const ready = watch(pictures)
  for (const come of slow.slice(1)) {
    await vi.advanceTimersByTimeAsync(9000)
    come()
  }
  await vi.advanceTimersByTimeAsync(9900)
  expect(ready).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(200)
  expect(ready).toHaveBeenCalled()
})
