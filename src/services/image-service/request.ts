import { files } from '@/platform/files'
import { appendFile } from '@/platform/form-file'
import { httpRequest } from '@/platform/http'
import type { HttpAnswer } from '@/platform/http-answer'
import type { HttpRequest } from '@/platform/http-request'
import { readBase64 } from '@/platform/photos'
import { textOf } from '@/utils/text'
import { sleep } from '@/utils/timing'
import { membersOf, rowsOf } from '../members'
import {
  getImageServiceModel,
  IMAGE_SERVICE_MODEL_IDS,
  ImageServiceError,
  type ImageServiceErrorCode,
  normalizeImageServiceBaseUrl,
  OPENAI_IMAGE_SIZE,
  SEEDREAM_IMAGE_SIZE,
} from './models'

interface ImageServiceRequest {
  modelId?: string
  apiKey: string
  baseUrl: string
  /** Another name for the Seedream model. */
  model?: string
  /** The JPEG file that the picture is drawn from. */
  referenceUri: string
  prompt: string
  /** Ends the wait, which has no other limit; the service may go on and charge for it. */
  signal: AbortSignal
}

/** At least one of `base64` and `url` is there. */
export interface DrawnImage {
  base64: string
  url: string
  extension: 'jpg'
}

const bearer = (apiKey: string) => ({ Authorization: `Bearer ${apiKey}` })

async function askForEdit({ referenceUri, prompt }: ImageServiceRequest): Promise<HttpRequest> {
  const body = new FormData()
  body.append('model', IMAGE_SERVICE_MODEL_IDS.OPENAI)
  appendFile(body, 'image', {
    name: 'weekly-reference.jpg',
    type: 'image/jpeg',
    bytes: await files.readBytes(referenceUri),
  })
  body.append('prompt', prompt)
  body.append('size', OPENAI_IMAGE_SIZE)
  body.append('quality', 'medium')
  body.append('output_format', 'jpeg')
  return { body }
}

async function askForGeneration({
  referenceUri,
  prompt,
  model,
}: ImageServiceRequest): Promise<HttpRequest> {
  const body = JSON.stringify({
    model: model || IMAGE_SERVICE_MODEL_IDS.SEEDREAM,
    prompt,
    image: `data:image/jpeg;base64,${await readBase64(referenceUri)}`,
    size: SEEDREAM_IMAGE_SIZE,
    output_format: 'jpeg',
    response_format: 'b64_json',
    watermark: false,
  })
  return { body, headers: { 'Content-Type': 'application/json' } }
}

/** The first text or number that is there. */
const firstText = (values: unknown[]): string => values.map(textOf).find(Boolean) ?? ''

function readImage(answer: unknown): DrawnImage {
  const { data, output } = membersOf(answer)
  const entries = [data, membersOf(output).results].flatMap((list) => rowsOf(list).slice(0, 1))
  const base64 = firstText(entries.map((entry) => entry.b64_json))
  const address = firstText(entries.map((entry) => entry.url))
  const url = /^https?:\/\//i.test(address) ? address : ''
  if (!base64 && !url) throw new ImageServiceError('incompatible_response')
  return { base64, url, extension: 'jpg' }
}

const UNKNOWN_MODEL = /does not exist|not found|unsupported|invalid|不存在|不支持/i

function lacksModel(code: string, message: string): boolean {
  const start = message.search(/model/i)
  return /model/i.test(code) || (start >= 0 && UNKNOWN_MODEL.test(message.slice(start)))
}

function codeOf(status: number, code: string, message: string): ImageServiceErrorCode {
  if (status === 401 || status === 403) return 'auth'
  if (status === 404 || lacksModel(code, message)) return 'model'
  if (status === 413) return 'too_large'
  return status === 429 ? 'rate_limit' : 'request'
}

function refusalOf(status: number, answer: unknown, apiKey: string): ImageServiceError {
  const body = membersOf(answer)
  const output = membersOf(body.output)
  const [error, inner] = [membersOf(body.error), membersOf(output.error)]
  const code = firstText([error.code, inner.code, body.code])
  const message = firstText([error.message, inner.message, output.message, body.message])
  // Some repeat the key that they refuse.
  const shown = apiKey ? message.replaceAll(apiKey, '…') : message
  return new ImageServiceError(codeOf(status, code, message), status, shown)
}

async function jsonIn(answer: HttpAnswer): Promise<unknown> {
  const text = await answer.text()
  try {
    return JSON.parse(text)
  } catch {
    // The reader's own words repeat the text, in which the key may stand.
    throw new SyntaxError('the answer is no JSON')
  }
}

/**
 * Has a service draw a picture, with exactly one request. Rejects with an `ImageServiceError`, or as
 * `httpRequest` does.
 */
export async function requestDrawnImage(request: ImageServiceRequest): Promise<DrawnImage> {
  const { signal } = request
  const apiKey = request.apiKey.trim()
  const baseUrl = normalizeImageServiceBaseUrl(request.baseUrl)
  const isSeedream = getImageServiceModel(request.modelId).provider === 'seedream'
  const path = isSeedream ? '/images/generations' : '/images/edits'
  const { body, headers } = await (isSeedream ? askForGeneration : askForEdit)(request)
  const answer = await httpRequest(baseUrl + path, {
    method: 'POST',
    headers: { ...bearer(apiKey), ...headers },
    body,
    signal,
    isDrawing: true,
  })
  if (answer.status >= 200 && answer.status < 300) return readImage(await jsonIn(answer))
  const refusal = await jsonIn(answer).catch((error: unknown) => {
    if (signal.aborted) throw error
  })
  throw refusalOf(answer.status, refusal, apiKey)
}

const originOf = (address: string): string | null =>
  URL.canParse(address) ? new URL(address).origin : null

export interface DrawnImageDownload {
  url: string
  /** Those of the request that the picture comes from. */
  apiKey?: string
  baseUrl?: string
}

/** A storage service can be slow, but a picture is no more than some megabytes. */
const DOWNLOAD_MS = 5 * 60_000
const FIRST_PAUSE_MS = 1000

/** Whoever asks again gets the same answer. */
const isFinal = (error: unknown): boolean =>
  error instanceof ImageServiceError && (error.status ?? 0) < 500

/**
 * Fetches a finished picture, which nobody can give up; the key goes only to the service itself. The
 * picture is paid for, so a passing failure must not lose it.
 */
export async function downloadDrawnImage({
  url,
  apiKey = '',
  baseUrl = '',
}: DrawnImageDownload): Promise<Uint8Array<ArrayBuffer>> {
  const origin = originOf(url)
  const isOwn = apiKey !== '' && origin !== null && origin === originOf(baseUrl)
  const end = Date.now() + DOWNLOAD_MS
  const ask = async () => {
    const answer = await httpRequest(url, {
      headers: isOwn ? bearer(apiKey) : {},
      timeout: end - Date.now(),
      isDrawing: true,
    })
    const bytes = await answer.bytes()
    if (answer.status !== 200) throw new ImageServiceError('request', answer.status)
    return bytes
  }
  for (let pause = FIRST_PAUSE_MS; ; pause *= 4) {
    try {
      return await ask()
    } catch (error) {
      if (isFinal(error) || Date.now() + pause >= end) throw error
      await sleep(pause)
    }
  }
}
