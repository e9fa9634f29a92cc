import { OPENAI_API_BASE, SEEDREAM_API_BASE } from '@/constants/settings'
import type { TextKey } from '@/i18n/i18n'

export const IMAGE_SERVICE_MODEL_IDS = {
  OPENAI: 'gpt-image-2',
  SEEDREAM: 'doubao-seedream-5-0-260128',
} as const

export type ImageServiceModelId =
  (typeof IMAGE_SERVICE_MODEL_IDS)[keyof typeof IMAGE_SERVICE_MODEL_IDS]

interface ImageServiceModel {
  id: ImageServiceModelId
  provider: 'openai' | 'seedream'
  titleKey: TextKey
  defaultBaseUrl: string
}

const OPENAI: ImageServiceModel = {
  id: IMAGE_SERVICE_MODEL_IDS.OPENAI,
  provider: 'openai',
  titleKey: 'share_calendar_ai_model_openai',
  defaultBaseUrl: OPENAI_API_BASE,
}

/** In the order in which they are offered. */
export const IMAGE_SERVICE_MODELS: readonly ImageServiceModel[] = [
  OPENAI,
  {
    id: IMAGE_SERVICE_MODEL_IDS.SEEDREAM,
    provider: 'seedream',
    titleKey: 'share_calendar_ai_model_seedream',
    defaultBaseUrl: SEEDREAM_API_BASE,
  },
]

/** Width and height of the posters that the models are asked for. */
export const OPENAI_IMAGE_SIZE = '1248x1872'
export const SEEDREAM_IMAGE_SIZE = '2048x3072'

/** The default one for an id that the table does not hold. */
export const getImageServiceModel = (id?: string): ImageServiceModel =>
  IMAGE_SERVICE_MODELS.find((model) => model.id === id) ?? OPENAI

export interface ImageServiceModelConfig {
  apiKey: string
  baseUrl: string
}

export interface ImageServiceConfig {
  selectedModelId: ImageServiceModelId
  models: Record<ImageServiceModelId, ImageServiceModelConfig>
}

export const createDefaultImageServiceConfig = (): ImageServiceConfig => ({
  selectedModelId: OPENAI.id,
  models: {
    [IMAGE_SERVICE_MODEL_IDS.OPENAI]: { apiKey: '', baseUrl: OPENAI_API_BASE },
    [IMAGE_SERVICE_MODEL_IDS.SEEDREAM]: { apiKey: '', baseUrl: SEEDREAM_API_BASE },
  },
})

export type ImageServiceErrorCode =
  | 'invalid_base_url'
  | 'auth'
  | 'model'
  | 'too_large'
  | 'rate_limit'
  | 'request'
  | 'incompatible_response'

export class ImageServiceError extends Error {
  override name = 'ImageServiceError'

  constructor(
    override readonly message: ImageServiceErrorCode,
    /** Of the service's answer, where there was one. */
    readonly status?: number,
    /** The service's own words. */
    readonly providerMessage = '',
  ) {
    super(message)
  }
}

export const withoutBreaks = (text: string): string => text.replace(/[\r\n]/g, '').trim()

/** The address without line breaks and slashes at its end; fails with "invalid_base_url". */
export function normalizeImageServiceBaseUrl(text = ''): string {
  const address = withoutBreaks(text).replace(/\/+$/, '')
  if (!/^https?:\/\//i.test(address)) throw new ImageServiceError('invalid_base_url')
  return address
}
