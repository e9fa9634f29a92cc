/*
 * Tests the bridge against a pretended page: `post` stores each request in `sent`, and `answer`
 * sends a response with the stored id back through `receive`. The clock is faked, so retries and
 * timeouts happen only when a test moves it. `sent` is emptied before each test, so indexes start
 * again at 0.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createBridge, type EditorBridgeRequest } from './bridge'

const sent: EditorBridgeRequest[] = []
/**
 * `push` answers the new length, which is above 0, so the page takes each text unless a test
 * overrides the call.
 */
const post = vi.fn((text: string) => sent.push(JSON.parse(text)) > 0)
const onReady = vi.fn()

beforeEach(() => {
  vi.useFakeTimers()
  sent.length = 0
  post.mockClear()
  onReady.mockClear()
  vi.spyOn(console, 'error').mockReturnValue()
})

const answer = (bridge: ReturnType<typeof createBridge>, index: number, payload: unknown) =>
  bridge.receive(JSON.stringify({ type: 'response', messageId: sent[index]?.messageId, payload }))

test('answers find their requests in any order, and late or foreign ones are ignored', async () => {
  const bridge = createBridge({ post, onReady })
  const first = bridge.handle.trigger('canToggle', 'Heading', 1)
  const second = bridge.handle.getContent()
  expect(sent.map(({ method, args }) => [method, args])).toEqual([
    ['canToggle', ['Heading', 1]],
    ['getContent', []],
  ])
  bridge.receive('{"type":"response","messageId":"none","payload":1}')
  answer(bridge, 1, { content: '<p>a</p>', plainContent: 'a' })
  answer(bridge, 0, true)
  expect(await second).toEqual({ content: '<p>a</p>', plainContent: 'a' })
  expect(await first).toBe(true)

  // The `catch` is attached before the clock moves, so the rejection is never unhandled. At 10
  // seconds the request is dropped, and the answer after it finds nothing.
  const late = bridge.handle.focus().catch((error: Error) => error.message)
  vi.advanceTimersByTime(10_000)
  answer(bridge, 2, null)
  expect(await late).toBe('Message timeout')
})

test('a page that cannot listen yet is asked again; one that refuses is not', async () => {
  const bridge = createBridge({ post, onReady })
  // The overridden calls skip the function that fills `sent`. Tries come at 0, 500 and 1000 ms,
  // and only the third is stored, at index 0.
  post.mockReturnValueOnce(false).mockReturnValueOnce(false)
  const asked = bridge.handle.trigger('insert', '<p>x</p>')
  vi.advanceTimersByTime(1000)
  expect(post).toHaveBeenCalledTimes(3)
  answer(bridge, 0, 'done')
  expect(await asked).toBe('done')

  post.mockImplementationOnce(() => {
    throw new Error('gone')
  })
  await expect(bridge.handle.blur()).rejects.toThrow('gone')
  // This and the next call fail before a timer is set or anything is posted.
  await expect(bridge.handle.trigger('')).rejects.toThrow('Invalid method name')
  await expect(bridge.handle.trigger('x', 1n)).rejects.toThrow('BigInt')
  expect(vi.getTimerCount()).toBe(0)
})

test('events reach every listener, whatever the others do', () => {
  const bridge = createBridge({ post, onReady })
  const heard: string[] = []
  // It is added first, so the second listener hears the event only if this error is caught.
  bridge.handle.addListener(() => {
    throw new Error('broken')
  })
  const id = bridge.handle.addListener(({ type }) => heard.push(type))
  bridge.receive('{"type":"format","payload":"h1"}')
  bridge.receive('no json')
  bridge.receive('{"type":"ready"}')
  bridge.handle.removeListener(id)
  bridge.receive('{"type":"format","payload":""}')
  expect(heard).toEqual(['format'])
  expect(onReady).toHaveBeenCalledOnce()
})
