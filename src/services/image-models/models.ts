import { OPENAI_API_BASE, SEEDREAM_API_BASE } from '@/constants/settings'
import type { TextKey } from '@/i18n/i18n'

export const CALENDAR_WEEK_AI_MODEL_IDS = {
  OPENAI: 'gpt-image-2',
  SEEDREAM: 'doubao-seedream-5-0-260128',
} as const

export type CalendarWeekAiModelId =
  (typeof CALENDAR_WEEK_AI_MODEL_IDS)[keyof typeof CALENDAR_WEEK_AI_MODEL_IDS]

export interface CalendarWeekAiModel {
  id: CalendarWeekAiModelId
  provider: 'openai' | 'seedream'
  titleKey: TextKey
  defaultBaseUrl: string
}

const OPENAI: CalendarWeekAiModel = {
  id: CALENDAR_WEEK_AI_MODEL_IDS.OPENAI,
  provider: 'openai',
  titleKey: 'share_calendar_ai_model_openai',
  defaultBaseUrl: OPENAI_API_BASE,
}

/** In the order in which they are offered. */
export const CALENDAR_WEEK_AI_MODELS: readonly CalendarWeekAiModel[] = [
  OPENAI,
  {
    id: CALENDAR_WEEK_AI_MODEL_IDS.SEEDREAM,
    provider: 'seedream',
    titleKey: 'share_calendar_ai_model_seedream',
    defaultBaseUrl: SEEDREAM_API_BASE,
  },
]

export const DEFAULT_CALENDAR_WEEK_AI_MODEL_ID = OPENAI.id

/** Width and height of the posters that the models are asked for. */
export const CALENDAR_WEEK_AI_OPENAI_IMAGE_SIZE = '1248x1872'
export const CALENDAR_WEEK_AI_IMAGE_SIZE = '2048x3072'

/** The default one for an id that the table does not hold. */
export const getCalendarWeekAiModel = (id?: string): CalendarWeekAiModel =>
  CALENDAR_WEEK_AI_MODELS.find((model) => model.id === id) ?? OPENAI

export interface CalendarWeekAiModelConfig {
  apiKey: string
  baseUrl: string
}

export interface CalendarWeekAiConfig {
  selectedModelId: CalendarWeekAiModelId
  models: Record<CalendarWeekAiModelId, CalendarWeekAiModelConfig>
}

export const createDefaultCalendarWeekAiConfig = (): CalendarWeekAiConfig => ({
  selectedModelId: DEFAULT_CALENDAR_WEEK_AI_MODEL_ID,
  models: {
    [CALENDAR_WEEK_AI_MODEL_IDS.OPENAI]: { apiKey: '', baseUrl: OPENAI_API_BASE },
    [CALENDAR_WEEK_AI_MODEL_IDS.SEEDREAM]: { apiKey: '', baseUrl: SEEDREAM_API_BASE },
  },
})

export type CalendarWeekAiErrorCode =
  | 'invalid_base_url'
  | 'auth'
  | 'model'
  | 'too_large'
  | 'rate_limit'
  | 'request'
  | 'incompatible_response'

export class CalendarWeekAiError extends Error {
  override name = 'CalendarWeekAiError'

  constructor(
    override readonly message: CalendarWeekAiErrorCode,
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
export function normalizeCalendarWeekAiBaseUrl(text = ''): string {
  const address = withoutBreaks(text).replace(/\/+$/, '')
  if (!/^https?:\/\//i.test(address)) throw new CalendarWeekAiError('invalid_base_url')
  return address
}
