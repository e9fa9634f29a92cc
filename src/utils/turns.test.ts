/*
 * Tests the queue with work that each test finishes by hand, so the order of starts can be
 * observed between steps.
 */
import { expect, test } from 'vitest'
import { Turns } from './turns'

/** Work that lasts until it is told to end. */
function desk(turns: Turns) {
  const begun: string[] = []
  const running = new Map<string, { resolve: () => void; reject: (error: Error) => void }>()
  const take = (name: string) =>
    turns.take(() => {
      begun.push(name)
      return new Promise<void>((resolve, reject) => running.set(name, { resolve, reject }))
    })
  return { begun, running, take }
}

/**
 * A timer callback runs after the pending promise callbacks, so by then every turn that could be
 * passed on has begun.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve))

test.each([
  [undefined, 'a'],
  [2, 'ab'],
])(
  '%s at a time, in the order of asking; a failure lets the next one begin',
  async (atOnce, first) => {
    const { begun, running, take } = desk(new Turns(atOnce))
    const results = Promise.allSettled([...'abcd'].map(take))
    // Even a free place starts its work through a promise callback, so nothing has begun
    // synchronously.
    expect(begun).toEqual([])
    await settled()
    expect(begun.join('')).toBe(first)
    running.get('a')?.reject(new Error('broken'))
    await settled()
    // One failure frees one place: with two at once, ab becomes abc.
    expect(begun.join('')).toBe('abcd'.slice(0, first.length + 1))
    for (const name of 'bcd') {
      running.get(name)?.resolve()
      await settled()
    }
    expect((await results).map(({ status }) => status === 'fulfilled')).toEqual([
      false,
      true,
      true,
      true,
    ])
  },
)

test('the end waits for what is asked for meanwhile', async () => {
  const turns = new Turns(2)
  const { running, take } = desk(turns)
  let ended = false
  // b is asked for only after a ends, when end() is already waiting; end() must look again at what
  // is left.
  const follow = take('a').then(() => take('b'))
  void turns.end().then(() => {
    ended = true
  })
  await settled()
  running.get('a')?.resolve()
  await settled()
  expect(ended).toBe(false)
  running.get('b')?.resolve()
  await follow
  await settled()
  expect(ended).toBe(true)
})
