import { expect, it, vi } from 'vitest'
import { findCodes } from './picture-codes.ios'

interface Area {
  originX: number
  originY: number
  width: number
  height: number
}

/** A photo of a book's back: an advertisement at the top right, a bar code at the bottom right. */
const PHOTO: Area = { originX: 0, originY: 0, width: 4800, height: 3600 }
const AD: Area = { originX: 1800, originY: 100, width: 400, height: 400 }
const BARS: Area = { originX: 1700, originY: 1300, width: 600, height: 300 }

const holds = (whole: Area, part: Area): boolean =>
  part.originX >= whole.originX &&
  part.originY >= whole.originY &&
  part.originX + part.width <= whole.originX + whole.width &&
  part.originY + part.height <= whole.originY + whole.height

const { areaOf, picture } = vi.hoisted(() => {
  const areaOf = (uri: string): Area => JSON.parse(uri)
  /** A picture's file is named by the area of the photo that it shows. */
  const picture = (area: Area) => ({
    ...area,
    crop: (part: Area) =>
      picture({
        ...part,
        originX: area.originX + part.originX,
        originY: area.originY + part.originY,
      }),
    resize: ({ width }: { width: number }) =>
      picture({ ...area, width, height: (area.height * width) / area.width }),
    renderAsync: async () => picture(area),
    saveAsync: async () => ({ uri: JSON.stringify(area) }),
  })
  return { areaOf, picture }
})

vi.mock('expo-image-manipulator', () => ({
  SaveFormat: {},
  ImageManipulator: {
    manipulate: (source: string | Area) =>
      picture(typeof source === 'string' ? areaOf(source) : source),
  },
}))
vi.mock('expo-camera', () => ({
  Camera: {
    scanFromURLAsync: async (uri: string) => {
      const { height } = areaOf(uri)
      const { originX: x, originY, ...size } = AD
      const bounds = { origin: { x, y: height - originY - size.height }, size }
      return [{ data: 'https://shop.example', type: 'qr', bounds }]
    },
  },
}))
vi.mock('rn-qr-generator', () => ({
  default: {
    detect: async ({ uri }: { uri: string }) => {
      if (holds(areaOf(uri), AD)) return { values: ['https://shop.example'], type: 'QRCode' }
      if (holds(areaOf(uri), BARS)) return { values: ['9787536692930'], type: 'Ean13' }
      return { values: ['0000'], type: 'ITF' }
    },
  },
}))

it('finds the bar code that a QR code hides on iOS', async () => {
  const ad = { text: 'https://shop.example', format: 'qr' }
  const file = JSON.stringify(PHOTO)
  expect(await findCodes(file, ['qr'])).toEqual([ad])
  expect(await findCodes(file, ['qr', 'ean13'])).toEqual([
    { text: '9787536692930', format: 'ean13' },
    ad,
  ])
})
