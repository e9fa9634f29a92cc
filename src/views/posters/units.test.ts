import { expect, test, vi } from 'vitest'

test.each([
  { window: 390, isPad: false, card: 367, sizes: [14, 38, -3], hairline: 1 },
  { window: 375, isPad: false, card: 352, sizes: [13, 37, -3], hairline: 1 },
  { window: 1024, isPad: true, card: 986, sizes: [37, 103, -8], hairline: 1 },
])('a card in a window of $window points', async ({ window, isPad, card, sizes, hairline }) => {
  vi.resetModules()
  vi.doMock('@/platform/device', () => ({ device: { os: 'ios', isPad, windowWidth: window } }))
  const units = await import('./units')
  expect(units.shareCardWidth).toBe(card)
  expect([14, 39, -3].map(units.px)).toEqual(sizes)
  expect(units.hairline).toBe(hairline)
})
