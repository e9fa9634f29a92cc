/*
 * Saves a card as a picture and compares it, byte by byte, with a screenshot of the same card.
 * Both are decoded to RGBA bytes, so their widths have to agree for the same index to mean the
 * same point. The cover is served by the test, which refuses the first request for it.
 */
import { readFileSync } from 'node:fs'
import { createCanvas, loadImage } from '@napi-rs/canvas'
import { expect, test } from './app.js'

test.use({ deviceScaleFactor: 3 })

async function pixelsOf(picture: Buffer) {
  const image = await loadImage(picture)
  const context = createCanvas(image.width, image.height).getContext('2d')
  context.drawImage(image, 0, 0)
  return context.getImageData(0, 0, image.width, image.height)
}

/** A cover of one colour, larger than its box. */
function cover(): Buffer {
  const canvas = createCanvas(1200, 1800)
  const context = canvas.getContext('2d')
  context.fillStyle = '#c0392b'
  context.fillRect(0, 0, 1200, 1800)
  return canvas.toBuffer('image/png')
}

test('a saved card shows what the screen does, with the cover that came at the second try', async ({
  page,
}) => {
  let asked = 0
  // The first request gets a 503, so a card saved without another try would lack its cover.
  await page.route('**/showcase-cover.png', (route) =>
    ++asked === 1
      ? route.fulfill({ status: 503 })
      : route.fulfill({ contentType: 'image/png', body: cover() }),
  )
  await page.goto('/#showcase')
  await page.getByTestId('showcase-works').click()
  // The wait starts before the click, or a quick download could be missed.
  const download = page.waitForEvent('download')
  await page.getByTestId('save-card').click()
  const file = await download
  expect(file.suggestedFilename()).toBe('card.jpg')

  const saved = await pixelsOf(readFileSync(await file.path()))
  const shown = await pixelsOf(await page.getByTestId('card').screenshot())
  expect(saved.width).toBe(shown.width)
  expect(Math.abs(saved.height - shown.height)).toBeLessThan(2)
  // Small differences of compression and smoothing stay below 48 of 255; a byte missing on the
  // shown side counts as 0.
  const differs = (byte: number, i: number) => Math.abs(byte - (shown.data[i] ?? 0)) > 48
  const share = saved.data.filter(differs).length / saved.data.length
  // On a sharp screen some lines lie up to a point higher.
  expect(share).toBeLessThan(0.02)
  // Each fourth byte is a red value and the next one its green. The cover has 192 and 57, which
  // passes 180 and 70 with some room for JPEG.
  const red = saved.data.filter(
    (byte, i) => i % 4 === 0 && byte > 180 && (saved.data[i + 1] ?? 0) < 70,
  )
  expect(red.length).toBeGreaterThan(100_000)
})
