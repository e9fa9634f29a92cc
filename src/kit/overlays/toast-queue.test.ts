import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ToastQueue } from './toast-queue'

let queue: ToastQueue
/** Every text that showed, with the time at which it came and at which nothing followed it. */
let seen: [time: number, text: string | null][]

beforeEach(() => {
  vi.useFakeTimers({ now: 0 })
  queue = new ToastQueue()
  seen = []
  queue.subscribe(() => {
    const text = queue.getState().shown?.text ?? null
    if (seen.at(-1)?.[1] !== text) seen.push([Date.now(), text])
  })
})

afterEach(() => {
  vi.useRealTimers()
})

const at = (time: number, action: () => unknown) => setTimeout(action, time)

it('shows a message for 2 seconds, or as long as it says', () => {
  queue.showMessage('saved')
  at(5000, () => queue.showMessage('brief', { duration: 300 }))
  vi.runAllTimers()
  expect(seen).toEqual([
    [0, 'saved'],
    [2000, null],
    [5000, 'brief'],
    [5300, null],
  ])
})

it('keeps the order of messages and gives each its least time', () => {
  queue.showMessage('a')
  queue.showMessage('b', { minDuration: 1500 })
  queue.showMessage('c')
  vi.runAllTimers()
  expect(seen).toEqual([
    [0, 'a'],
    [800, 'b'],
    [2300, 'c'],
    [4300, null],
  ])
})

it('ends the loading indicator for a message, but not before it has shown for 800 ms', () => {
  queue.showLoading('loading', 10000)
  queue.showLoading('another', 10000)
  at(300, () => queue.showMessage('failed'))
  vi.runAllTimers()
  expect(seen).toEqual([
    [0, 'loading'],
    [800, 'failed'],
    [2800, null],
  ])
})

it('tells when the loading indicator has gone', async () => {
  const gone: [string, number][] = []
  const end = (name: string) => queue.endLoading().then(() => gone.push([name, Date.now()]))
  queue.showLoading('', 10000)
  at(100, () => end('early'))
  at(200, () => end('again'))
  at(3000, () => end('without one'))
  at(4000, () => queue.showLoading('', 10000))
  at(6000, () => end('late'))
  await vi.runAllTimersAsync()
  expect(gone).toEqual([
    ['early', 800],
    ['again', 800],
    ['without one', 3000],
    ['late', 6000],
  ])
})

it('ends a forgotten loading indicator by itself', () => {
  queue.showLoading('loading', 1000)
  vi.runAllTimers()
  expect(seen).toEqual([
    [0, 'loading'],
    [1000, null],
  ])
  expect(queue.getState().loading).toBe(false)
})

it('shows a second loading indicator once the first was ended', () => {
  queue.showLoading('outer', 10000)
  queue.showLoading('inner', 10000)
  at(1000, () => queue.endLoading())
  at(1500, () => queue.updateLoading('inner, half'))
  at(3000, () => queue.endLoading())
  vi.runAllTimers()
  expect(seen).toEqual([
    [0, 'outer'],
    [1000, 'inner'],
    [1500, 'inner, half'],
    [3000, null],
  ])
})

it('holds the app as soon as loading begins, also while a message still shows', () => {
  queue.showMessage('saved')
  queue.showLoading('loading', 10000)
  expect(queue.getState()).toMatchObject({ loading: true, shown: { text: 'saved' } })
  void queue.endLoading()
  expect(queue.getState().loading).toBe(false)
  vi.runAllTimers()
  expect(seen).toEqual([
    [0, 'saved'],
    [2000, null],
  ])
})

it('gives the app back as soon as a message tells how the work ended', async () => {
  queue.showLoading('saving', 10000)
  expect(queue.getState().held).toBe(true)
  queue.showMessage('saved')
  expect(queue.getState()).toMatchObject({ loading: true, held: false })
  queue.showLoading('another', 10000)
  expect(queue.getState().held).toBe(true)
  const gone = queue.endLoading()
  expect(queue.getState()).toMatchObject({ shown: { text: 'saving' }, held: false })
  // Whoever waits for the end of the work can go on, too.
  await queue.endLoading()
  await vi.runAllTimersAsync()
  await gone
  expect(queue.getState()).toEqual({ shown: null, loading: false, held: false })
})
