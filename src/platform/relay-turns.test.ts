import { afterEach, expect, it, vi } from 'vitest'
import { takeTurn } from './relay-turns'

afterEach(() => {
  vi.useRealTimers()
})

it('leaves a connection to the app, and room for questions among hanging sites', () => {
  vi.useFakeTimers()
  const seen: string[] = []
  const ends = new Map<string, () => void>()
  const ask = (name: string, patience?: number) => {
    const isPicture = name.startsWith('picture')
    const begin = () => seen.push(name)
    const giveWay = () => seen.push(`not ${name}`)
    ends.set(name, takeTurn({ isPicture, begin, patience, giveWay }))
  }
  const news = () => seen.splice(0)

  for (const name of ['picture 1', 'picture 2', 'picture 3']) ask(name)
  ask('download')
  ask('slow', 2000)
  ask('slower', 1000)
  ask('late', 1000)
  expect(news()).toEqual(['picture 1', 'picture 2', 'download', 'slow', 'slower'])

  vi.advanceTimersByTime(1000)
  expect(news()).toEqual(['not slower', 'late'])
  vi.advanceTimersByTime(60_000)
  expect(news()).toEqual([])
  ask('next')
  expect(news()).toEqual(['not slow', 'next'])

  ends.get('picture 1')?.()
  ends.get('picture 2')?.()
  expect(news()).toEqual(['picture 3'])
  for (const end of ends.values()) end()
})
