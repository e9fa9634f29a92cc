import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { createCanvas, GlobalFonts } from '@napi-rs/canvas'
import { expect, test } from 'vitest'
import { fontFor } from './font-extract'

const { resolve } = createRequire(import.meta.url)
const TEXT = '三体：地球往事 Dune 1965'

let families = 0

function draw(font: Uint8Array): Uint8ClampedArray {
  const family = `Tried${++families}`
  expect(GlobalFonts.register(Buffer.from(font), family)).toBeTruthy()
  const canvas = createCanvas(600, 60)
  const context = canvas.getContext('2d')
  context.font = `40px ${family}`
  context.fillText(TEXT, 4, 44)
  return context.getImageData(0, 0, 600, 60).data
}

test.each([
  '@expo-google-fonts/zcool-xiaowei/400Regular/ZCOOLXiaoWei_400Regular.ttf',
  '@expo-google-fonts/zcool-kuaile/400Regular/ZCOOLKuaiLe_400Regular.ttf',
])('a small part of %s draws the text like all of it', async (file) => {
  const whole = new Uint8Array(readFileSync(resolve(file)))
  const part = await fontFor(TEXT, whole)
  expect(part.size).toBeLessThan(whole.length / 10)
  const [less, all] = [draw(new Uint8Array(await part.arrayBuffer())), draw(whole)]
  expect(all.every((shade, i) => shade === less[i])).toBe(true)
  expect(all.some((shade) => shade > 0)).toBe(true)
})
