import { expect, it, vi } from 'vitest'
import { findCodes } from './picture-codes'

const { scanFromURLAsync } = vi.hoisted(() => ({ scanFromURLAsync: vi.fn() }))
vi.mock('expo-camera', () => ({ Camera: { scanFromURLAsync } }))

it('names the kinds of codes that Android numbers in pictures', async () => {
  scanFromURLAsync.mockResolvedValue([
    { data: null, type: 256 },
    { data: 'https://shop.example', type: 256 },
    { data: '9787536692930', type: 32 },
  ])
  expect(await findCodes('file:///a.jpg', ['qr', 'ean13'])).toEqual([
    { text: 'https://shop.example', format: 'qr' },
    { text: '9787536692930', format: 'ean13' },
  ])
})
