import { afterEach, expect, it, vi } from 'vitest'
import { takeTurn } from './relay-turns'

afterEach(() => {
  vi.useRealTimers()
})

it('leaves a connection to the app, and room for questions among what hangs', () => {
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

  for (const name of ['picture 1', 'picture 2', 'picture 3', 'picture 4']) ask(name, 1000)
  ask('picture 5')
  ask('download')
  ask('search')
  expect(news()).toEqual(['picture 1', 'picture 2', 'picture 3', 'picture 4', 'download'])

  vi.advanceTimersByTime(1000)
  expect(news()).toEqual(['not picture 1', 'search'])
  vi.advanceTimersByTime(60_000)
  expect(news()).toEqual([])
  ask('next')
  expect(news()).toEqual(['not picture 2', 'next'])

  ends.get('download')?.()
  expect(news()).toEqual(['picture 5'])
  ends.get('search')?.()
  expect(news()).toEqual(['picture 1'])
  ends.get('picture 2')?.()
  for (const end of ends.values()) end()
  expect(news()).toEqual([])
})
