/**
 * Draws the films of the stand-in's cloud drive: `npx tsx outside/drive/draw-films.ts`. Each picture shows
 * its own second, and none says what it is, so that a few serve all names.
 */
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { chromium } from '@playwright/test'
import { findQuickChromium } from '../../scripts/chromium.js'
import { FILMS } from './films.js'

/** What its script puts into the page. */
declare const Mediabunny: typeof import('mediabunny')

const browser = await chromium.launch({ executablePath: findQuickChromium() })
const page = await browser.newPage()
// Browsers encode for secure pages only.
await page.route('https://films.example/', (route) =>
  route.fulfill({ contentType: 'text/html', body: '<!DOCTYPE html>' }),
)
await page.goto('https://films.example/')
await page.addScriptTag({ path: 'node_modules/mediabunny/dist/bundles/mediabunny.min.cjs' })

for (const { file, seconds, hue } of FILMS) {
  const film = await page.evaluate(
    async ({ seconds, hue }) => {
      const canvas = new OffscreenCanvas(480, 270)
      const brush = canvas.getContext('2d')
      if (!brush) throw new Error('no canvas to draw on')
      const target = new Mediabunny.BufferTarget()
      const output = new Mediabunny.Output({ format: new Mediabunny.WebMOutputFormat(), target })
      const source = new Mediabunny.CanvasSource(canvas, {
        // Not every Chromium has H.264.
        codec: 'vp9',
        bitrate: 4_000,
        // A jump begins at the key picture before it.
        keyFrameInterval: 60,
      })
      output.addVideoTrack(source, { frameRate: 1 })
      await output.start()
      for (let second = 0; second < seconds; second++) {
        brush.fillStyle = `hsl(${hue + Math.floor(second / 60) * 7} 35% 24%)`
        brush.fillRect(0, 0, 480, 270)
        brush.fillStyle = '#fff'
        brush.font = '700 64px sans-serif'
        brush.textAlign = 'center'
        brush.fillText(new Date(second * 1000).toISOString().slice(11, 19), 240, 155)
        brush.fillRect(0, 258, (480 * (second + 1)) / seconds, 12)
        await source.add(second, 1)
      }
      await output.finalize()
      const bytes = new Uint8Array(target.buffer ?? [])
      return Array.from(bytes, (byte) => String.fromCharCode(byte)).join('')
    },
    { seconds, hue },
  )
  writeFileSync(join(import.meta.dirname, 'films', file), film, 'latin1')
  console.log(`${file}: ${seconds} s, ${Math.round(film.length / 1024)} KB`)
}
await browser.close()
