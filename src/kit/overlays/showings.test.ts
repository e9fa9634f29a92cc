import { expect, it } from 'vitest'
import { Showings } from './showings'

const view = (showings: Showings<string>) =>
  showings.all().map(({ dialog, options, open }) => [dialog, options, open])

it('replaces what is open, and leaves what is closing alone', () => {
  const ended: string[] = []
  const showings = new Showings<string>((options) => ended.push(options))
  showings.show('a')
  showings.show('b')
  expect(view(showings)).toEqual([[1, 'b', true]])
  showings.hide()
  showings.show('c')
  expect(view(showings)).toEqual([
    [1, 'b', false],
    [3, 'c', true],
  ])
  showings.remove(1)
  expect(view(showings)).toEqual([[3, 'c', true]])
  expect(ended).toEqual(['a', 'b'])
})

it('closes a showing once, and never the one that took its place', () => {
  const showings = new Showings<string>()
  showings.show('a')
  const first = showings.all()[0]?.id ?? 0
  showings.show('b')
  expect(showings.close(first)).toBe(false)
  const second = showings.all()[0]?.id ?? 0
  expect([showings.close(second), showings.close(second)]).toEqual([true, false])
})
