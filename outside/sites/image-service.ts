/*
 * Plays an image service that turns a board into a poster, and the host that serves posters by
 * address. An order arrives as a form or as JSON and is brought into one shape, checked, drawn and
 * encoded as JPEG. The picture goes back as base64 or, for one key, is laid in a shared map from
 * which the second site serves it. Certain keys stand for fixed refusals, so that failures can be
 * called up at will.
 */
import { createRequire } from 'node:module'
import { type Canvas, createCanvas, GlobalFonts, type Image, loadImage } from '@napi-rs/canvas'
import { lines } from '../cover.js'
import { type Answer, json, jsonBody, type Site, type SiteRequest } from '../site.js'

const EDITS = '/images/edits'
const GENERATIONS = '/images/generations'

/** Users name services of their own, so they are known by their paths, whatever their host. */
export const isForImageService = (path: string): boolean =>
  path.endsWith(EDITS) || path.endsWith(GENERATIONS)

/**
 * What both ways of ordering are brought down to, so that checks and drawing need not know which
 * one was used.
 */
interface Order {
  model: string
  prompt: string
  size: string
  board: Buffer
}

/**
 * Splits a multipart body by hand. Latin-1 gives each byte one character and back again, so the
 * bytes of the image survive the trip through a string; UTF-8 would damage them.
 */
function readForm({ bytes, headers }: SiteRequest): Order {
  const [, boundary = ''] = /boundary="?([^";]+)/.exec(headers['content-type'] ?? '') ?? []
  const parts = bytes.toString('latin1').split(`--${boundary}`)
  const fields = new Map(
    parts.map((part) => {
      // A blank line parts the headers from the content, and the content ends with a line break
      // that belongs to the boundary: hence 4 characters skipped in front and 2 dropped behind.
      const end = part.indexOf('\r\n\r\n')
      // The space in front keeps the end of 'filename=' from passing for the name. Pieces around
      // the real parts have no name and land under the empty one, which is not asked for.
      const [, name = ''] = / name="(\w+)"/.exec(part.slice(0, end)) ?? []
      return [name, Buffer.from(part.slice(end + 4, -2), 'latin1')]
    }),
  )
  // The fields are bytes again by now, so turning them into a string reads them as UTF-8.
  const text = (name: string) => String(fields.get(name) ?? '')
  return {
    model: text('model'),
    prompt: text('prompt'),
    size: text('size'),
    board: fields.get('image') ?? Buffer.alloc(0),
  }
}

function readJson(request: SiteRequest): Order {
  const { model, prompt, size, image } = jsonBody(request)
  // An image that is not a JPEG data address leaves the board empty.
  const [, data = ''] = /^data:image\/jpeg;base64,(.+)$/s.exec(String(image)) ?? []
  return {
    model: String(model),
    prompt: String(prompt),
    size: String(size),
    board: Buffer.from(data, 'base64'),
  }
}

interface Look {
  paper: string
  ink: string
  accent: string
  /** Of the board, in degrees. */
  tilt: number
}

/**
 * Keys are the style names as they stand in the prompt; 'custom' must stay, as it also serves for
 * names that are not listed.
 */
const LOOKS: Record<string, Look> = {
  editorial: { paper: '#f3efe6', ink: '#1f2a37', accent: '#c8452f', tilt: 0 },
  journal: { paper: '#f6e3bd', ink: '#5a3b22', accent: '#5d8a66', tilt: -3 },
  cinematic: { paper: '#10141f', ink: '#f4e9d0', accent: '#d08a2e', tilt: 0 },
  custom: { paper: '#dfe6f7', ink: '#2c2460', accent: '#8a4fc9', tilt: 2 },
}

const FONT = 'ZCOOL XiaoWei'
const FONT_FILE = '@expo-google-fonts/zcool-xiaowei/400Regular/ZCOOLXiaoWei_400Regular.ttf'

function drawPoster(board: Image, { prompt, size }: Order): Canvas {
  // Registered fonts last as long as the process, so the file is loaded for the first poster and
  // found again by the later ones.
  if (!GlobalFonts.has(FONT)) {
    GlobalFonts.registerFromPath(createRequire(import.meta.url).resolve(FONT_FILE), FONT)
  }
  const [width = 0, height = 0] = size.split('x').map(Number)
  // What to write is fished out of the prompt's own wording, so a change of that wording must be
  // followed here. A part that is not found is left empty, save the title, which falls back on the
  // style's name.
  const [, style = ''] = /STYLE \((\w+)/.exec(prompt) ?? []
  const { paper, ink, accent, tilt } = LOOKS[style] ?? LOOKS.custom
  const [, title = style] = /"title":"([^"\\]+)/.exec(prompt) ?? []
  const [, wish = ''] = /REQUIREMENTS:\n(.+)/.exec(prompt) ?? []
  const [, signature = ''] = /“([^”]+)”/.exec(prompt) ?? []

  const canvas = createCanvas(width, height)
  const context = canvas.getContext('2d')
  // Places and sizes are counted in 24ths of the width, so a poster looks alike at each
  // resolution. At 1024x1536 the sheet is 36 units high, which leaves room for the signature at
  // 35.
  const unit = width / 24
  const write = (text: string, x: number, y: number, size: number, colour: string) => {
    context.font = `${size * unit}px "${FONT}"`
    context.fillStyle = colour
    // Between margins of 1.5 units there are 21 to write on, so the title at size 2 gets a measure
    // of 10.5. Lines after the second are dropped.
    for (const [i, line] of lines(text, 21 / size)
      .slice(0, 2)
      .entries()) {
      context.fillText(line, x * unit, (y + i * size * 1.2) * unit)
    }
  }
  context.fillStyle = paper
  context.fillRect(0, 0, width, height)
  context.fillStyle = accent
  context.fillRect(0, 0, width, unit / 2)
  write(title, 1.5, 3.2, 2, ink)
  write(wish, 1.5, 32, 0.9, accent)
  write(signature, 1.5, 35, 0.8, ink)

  // The smaller of the two ratios keeps the whole board within 21 by 23 units without distorting
  // it; a small board is enlarged.
  const scale = Math.min((21 * unit) / board.width, (23 * unit) / board.height)
  // Moving the origin to the middle of the board makes it turn about its own centre. This has to
  // follow the writing, because the shift, the turn and the shadow act on whatever is drawn
  // afterwards.
  context.translate(width / 2, 18.3 * unit)
  context.rotate((tilt * Math.PI) / 180)
  context.shadowColor = 'rgba(0, 0, 0, 0.4)'
  context.shadowBlur = unit / 2
  const [w, h] = [board.width * scale, board.height * scale]
  context.drawImage(board, -w / 2, -h / 2, w, h)
  return canvas
}

const refuse = (status: number, code: string, message: string): Answer =>
  json({ error: { code, message, type: 'invalid_request_error', param: null } }, status)

/** What the keys get that no service would accept; some services repeat them. */
const REFUSALS: Record<string, (order: Order) => Answer> = {
  'sk-wrong': () => refuse(401, 'invalid_api_key', 'Incorrect API key provided: sk-wrong.'),
  'sk-quota': () =>
    refuse(429, 'insufficient_quota', 'You exceeded your current quota, please check your plan.'),
  'sk-model': ({ model }) =>
    refuse(
      400,
      'invalid_value',
      `The model '${model}' does not exist or you have no access to it.`,
    ),
  'sk-large': () => refuse(413, 'request_too_large', 'The request exceeds the maximum size.'),
}

const MOST_SIGNS = 32_000
const MOST_BYTES = 10_000_000
const MOST_PIXELS = 36_000_000
/**
 * How many times its width an image's height may be; a wide one is held back by the pixel limit
 * alone.
 */
const STEEPEST = 16

/** The pictures of which only the address was told, the newest last. */
const linked = new Map<string, Buffer>()
const MOST_LINKED = 20
const LINKED_BASE = 'https://drawings.example'

function link(picture: Buffer): string {
  const path = `/${Date.now()}-${Math.random().toString(36).slice(2)}.jpg`
  linked.set(path, picture)
  // A map keeps the order of insertion, so the first keys are the oldest. With 21 pictures the
  // slice holds one key, with 20 or fewer none.
  for (const old of [...linked.keys()].slice(0, -MOST_LINKED)) linked.delete(old)
  // The signature is not part of the key in the map, since the pictures are looked up by path.
  return `${LINKED_BASE}${path}?signature=0123`
}

/** As long as an impatient person can bear to try; the real ones take a minute or two. */
const SECONDS = 8

/**
 * The checks run from cheap to costly: the key, its fixed refusal, the text fields, the size in
 * bytes, and then the decoding, without which width and height are unknown.
 */
async function answerOrder(order: Order, key: string): Promise<Answer> {
  if (!key) return refuse(401, 'missing_api_key', "You didn't provide an API key.")
  const refusal = REFUSALS[key]?.(order)
  if (refusal) return refusal
  if (!order.prompt || !/^\d{3,4}x\d{3,4}$/.test(order.size)) {
    return refuse(400, 'invalid_value', 'prompt and size are required.')
  }
  if (order.prompt.length > MOST_SIGNS) {
    const message = `Invalid 'prompt': string too long. Expected at most ${MOST_SIGNS} signs.`
    return refuse(400, 'string_above_max_length', message)
  }
  if (order.board.length > MOST_BYTES) return REFUSALS['sk-large'](order)
  // A board that cannot be decoded becomes null and so a 400 answer, in place of an exception out
  // of the site.
  const board = await loadImage(order.board).catch(() => null)
  if (!board) return refuse(400, 'invalid_image', 'The image cannot be read.')
  const { width, height } = board
  if (width * height > MOST_PIXELS || height > STEEPEST * width) {
    return refuse(400, 'invalid_image', `An image of ${width} x ${height} is not supported.`)
  }
  const picture = await drawPoster(board, order).encode('jpeg', 88)
  const image =
    key === 'sk-link' ? { url: link(picture) } : { b64_json: picture.toString('base64') }
  const created = Math.floor(Date.now() / 1000)
  return { ...json({ created, data: [{ ...image, size: order.size }] }), seconds: SECONDS }
}

/**
 * Draws the board that it gets into a new picture, for any key save those of `REFUSALS`; `sk-link` gets
 * an address in place of data.
 */
export const imageService: Site = {
  name: 'image-service',
  bases: [],
  async answer(request) {
    const { method, path, headers } = request
    if (method !== 'POST' || !isForImageService(path)) return refuse(404, 'not_found', 'Not found')
    const [, key = ''] = /^Bearer (.+)$/.exec(headers.authorization ?? '') ?? []
    // The path decides how the body is read, not its content type: edits come as a form,
    // generations as JSON.
    const order = path.endsWith(EDITS) ? readForm(request) : readJson(request)
    return answerOrder(order, key)
  },
}

/** Where it lays them: signed addresses, which allow no other proof beside the signature. */
export const drawings: Site = {
  name: 'drawings',
  bases: [LINKED_BASE],
  answer({ path, headers }) {
    const body = linked.get(path)
    if (headers.authorization) return refuse(400, 'two_proofs', 'Only one proof is allowed.')
    // A path that is unknown or has been pushed out by newer pictures gives undefined, not an
    // answer.
    return body && { type: 'image/jpeg', body }
  },
}
