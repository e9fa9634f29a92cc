import { rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Locator } from '@playwright/test'

const WIDTH = 640
const HEIGHT = 480

/** What the browser's camera films; each process of the tests has its own. */
const FILM = join(tmpdir(), `nomra-camera-${process.pid}.y4m`)

/** For `test.use`: a browser whose camera plays the film. */
export const FALSE_CAMERA = {
  executablePath: process.env.CHROMIUM_PATH,
  args: ['--use-fake-device-for-media-stream', `--use-file-for-fake-video-capture=${FILM}`],
}

function film(grey: Uint8Array): void {
  const colour = new Uint8Array((WIDTH * HEIGHT) / 2).fill(128)
  const head = `YUV4MPEG2 W${WIDTH} H${HEIGHT} F10:1 Ip A1:1 C420\nFRAME\n`
  writeFileSync(FILM, Buffer.concat([Buffer.from(head), grey, colour]))
}

/** Holds the camera to an empty wall. */
export const filmNothing = (): void => film(new Uint8Array(WIDTH * HEIGHT).fill(120))

/** Holds the camera to a picture on another page; it is seen when the camera starts next. */
export async function filmPicture(picture: Locator): Promise<void> {
  const grey = await picture.evaluate(
    async (element, { width, height }) => {
      if (!(element instanceof HTMLImageElement)) throw new Error('this is no picture')
      await element.decode()
      const context = new OffscreenCanvas(width, height).getContext('2d')
      if (!context) throw new Error('nothing to draw on')
      context.fillStyle = '#ddd'
      context.fillRect(0, 0, width, height)
      context.drawImage(
        element,
        (width - element.naturalWidth) / 2,
        (height - element.naturalHeight) / 2,
      )
      const pixels = context.getImageData(0, 0, width, height).data
      let greys = ''
      for (let at = 0; at < pixels.length; at += 4) greys += String.fromCharCode(pixels[at] ?? 0)
      return btoa(greys)
    },
    { width: WIDTH, height: HEIGHT },
  )
  film(Buffer.from(grey, 'base64'))
}

export const removeFilm = (): void => rmSync(FILM, { force: true })
