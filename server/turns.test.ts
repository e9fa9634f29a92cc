import { expect, test } from 'vitest'
import { UserTurns } from './turns.js'

test('users take turns, one task at a time, and whoever gives up waits no longer', async () => {
  const turns = new UserTurns()
  const order: string[] = []
  let running = 0
  const stay = new AbortController().signal
  const leaver = new AbortController()
  const run = (name: string, signal = stay) =>
    turns.run(name[0], signal, async () => {
      expect(++running).toBe(1)
      await new Promise((resolve) => setTimeout(resolve, 1))
      order.push(name)
      running--
      if (name === 'a2') throw new Error('broken')
    })

  const tasks = ['a1', 'a2', 'a3', 'a4'].map((name) => run(name))
  const left = run('a5', leaver.signal)
  tasks.push(...['b1', 'b2', 'c1'].map((name) => run(name)))
  leaver.abort()
  await expect(left).rejects.toThrow()
  const results = await Promise.allSettled(tasks)
  expect(order).toEqual(['a1', 'b1', 'c1', 'a2', 'b2', 'a3', 'a4'])
  expect(results.filter(({ status }) => status === 'rejected')).toHaveLength(1)
  await run('b3')
  expect(order).toHaveLength(8)
})

test('one user can have only so many wait, and has room again once they give up', async () => {
  const turns = new UserTurns()
  const calls = Array.from({ length: 500 }, () => new AbortController())
  const stay = new AbortController().signal
  const first = turns.next('lin', stay)
  const others = calls.map(({ signal }) => turns.next('lin', signal))
  const left = Promise.allSettled(others)
  await expect(turns.next('lin', stay)).rejects.toThrow('wait')
  const wu = turns.next('wu', stay)
  for (const call of calls) call.abort(new Error('hung up'))
  await Promise.all([first, wu, turns.next('lin', stay)])
  expect((await left).every(({ status }) => status === 'rejected')).toBe(true)
})
