import { newCanvas } from './canvas.web'
import type { CaptureOptions } from './capture'
import { cssFamily } from './css-family'
import { registeredFonts } from './fonts.web'
import { httpRequest } from './http'

const PIXELS_PER_POINT = 3
/** A JPEG ends at 65,535. */
const LONGEST_SIDE = 65_500
const MOST_PIXELS = 64_000_000

/** What text takes from the elements around the view. */
const INHERITED = [
  'color',
  'direction',
  'font-family',
  'font-size',
  'font-weight',
  'letter-spacing',
  'line-height',
  'text-align',
  'text-size-adjust',
  'white-space',
  '-webkit-font-smoothing',
]

const asData = (file: Blob): Promise<string> =>
  new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })

async function readPicture(address: string): Promise<Blob> {
  try {
    return await (await fetch(address)).blob()
  } catch {
    // Its host lets pages show it, but not read it.
    const answer = await httpRequest(address)
    const type = answer.headers.get('content-type') ?? ''
    return new Blob([await answer.bytes()], { type })
  }
}

const pictureData = async (address: string): Promise<string> =>
  address.startsWith('data:') ? address : asData(await readPicture(address))

const STYLED_ADDRESS = /url\("([^"]+)"\)/g

/** A picture for itself loads nothing, so all that the copy shows goes into it. */
async function takeInPictures(view: HTMLElement, copy: HTMLElement): Promise<void> {
  const put = async (address: string, show: (data: string) => void) => {
    try {
      show(await pictureData(address))
    } catch (error) {
      console.warn('[capture]: a picture is missing', error)
    }
  }
  const work: Promise<void>[] = []
  const shown = view.querySelectorAll('img')
  for (const [index, image] of copy.querySelectorAll('img').entries()) {
    const address = shown[index]?.currentSrc
    for (const name of ['srcset', 'loading', 'decoding']) image.removeAttribute(name)
    if (address) work.push(put(address, (data) => image.setAttribute('src', data)))
  }
  for (const element of copy.querySelectorAll<HTMLElement>('[style*="url("]')) {
    for (const [, address = ''] of element.style.backgroundImage.matchAll(STYLED_ADDRESS)) {
      const show = (data: string) => {
        element.style.backgroundImage = element.style.backgroundImage.replace(address, data)
      }
      work.push(put(address, show))
    }
  }
  await Promise.all(work)
}

function pageRules(): string {
  const sheets = [...document.styleSheets, ...document.adoptedStyleSheets]
  return sheets
    .filter(({ href }) => !href || href.startsWith(window.location.origin))
    .flatMap(({ cssRules }) => [...cssRules].map(({ cssText }) => cssText))
    .join('\n')
}

const fontData = new Map<string, Promise<string>>()

/** The downloaded fonts that the view uses. */
async function fontRules(view: HTMLElement): Promise<string> {
  const used = new Set<string>()
  for (const element of [view, ...view.querySelectorAll('*')]) {
    used.add(getComputedStyle(element).fontFamily)
  }
  const names = [...used].join()
  const rules = [...registeredFonts].map(async ([family, read]) => {
    if (!names.includes(family)) return ''
    const data = fontData.get(family) ?? read().then(asData)
    fontData.set(family, data)
    return `@font-face { font-family: ${cssFamily(family)}; src: url("${await data}") }`
  })
  return (await Promise.all(rules)).join('\n')
}

/** What XML does not allow, and halves of characters. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: these are what is looked for.
const UNFIT = /[\0-\x08\x0b\x0c\x0e-\x1f\ufffe\uffff]|\p{Surrogate}/gu

async function drawing(view: HTMLElement, width: number, height: number): Promise<string> {
  const around = getComputedStyle(view)
  // In a document that loads nothing.
  const copy = document.implementation.createHTMLDocument().importNode(view, true)
  const [fonts] = await Promise.all([fontRules(view), takeInPictures(view, copy)])
  // Wherever the view lies, and however large it is shown.
  copy.style.cssText += `;position:relative!important;inset:0!important;margin:0!important;
    transform:none!important;width:${width}px!important;height:${height}px!important;
    max-width:none!important;max-height:none!important;min-height:0!important;flex:none!important`
  const page = document.createElement('div')
  page.lang = document.documentElement.lang
  for (const name of INHERITED) page.style.setProperty(name, around.getPropertyValue(name))
  const style = document.createElement('style')
  style.textContent = `${pageRules()}\n${fonts}`
  page.append(style, copy)
  const content = new XMLSerializer().serializeToString(page).replace(UNFIT, '')
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><foreignObject width="100%" height="100%">${content}</foreignObject></svg>`
}

/** A canvas that is too large for the browser stays empty without a word. */
function takesLastPixel({ canvas, context }: ReturnType<typeof newCanvas>): boolean {
  const [x, y] = [canvas.width - 1, canvas.height - 1]
  context.fillStyle = '#fff'
  context.fillRect(x, y, 1, 1)
  return context.getImageData(x, y, 1, 1).data[0] === 255
}

function largestCanvas(width: number, height: number, mostPixels: number) {
  let scale = Math.min(
    PIXELS_PER_POINT,
    LONGEST_SIDE / Math.max(width, height),
    Math.sqrt(Math.min(mostPixels, MOST_PIXELS) / (width * height)),
  )
  for (; scale >= 1; scale *= 0.8) {
    const drawn = newCanvas(Math.floor(width * scale), Math.floor(height * scale), true)
    if (takesLastPixel(drawn)) return { ...drawn, scale }
  }
  throw new Error('the view is too large for a picture')
}

let last = ''

export async function captureView(
  view: unknown,
  { quality, mostPixels = MOST_PIXELS }: CaptureOptions,
): Promise<string> {
  if (!(view instanceof HTMLElement)) throw new TypeError('only elements can be captured')
  const { width: wide, height: high } = getComputedStyle(view)
  const [width, height] = [Number.parseFloat(wide), Number.parseFloat(high)]
  if (!(width > 0 && height > 0)) throw new Error('there is nothing to be captured')
  const image = new Image()
  // After an address of another kind the canvas could not be read.
  image.src = await asData(
    new Blob([await drawing(view, width, height)], { type: 'image/svg+xml;charset=utf-8' }),
  )
  await image.decode()
  const { canvas, context, scale } = largestCanvas(width, height, mostPixels)
  context.drawImage(image, 0, 0, width * scale, height * scale)
  const file = await canvas.convertToBlob({ type: 'image/jpeg', quality })
  if (file.size === 0) throw new Error('the browser made no picture')
  URL.revokeObjectURL(last)
  last = URL.createObjectURL(file)
  return last
}
