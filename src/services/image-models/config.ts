import { FORMER_SEEDREAM_API_BASE } from '@/constants/settings'
import { kvStore } from '@/platform/kv-store'
import { secureStore } from '@/platform/secure-store'
import { textOf } from '@/utils/text'
import { membersOf } from '../members'
import {
  CALENDAR_WEEK_AI_MODEL_IDS,
  CALENDAR_WEEK_AI_MODELS,
  type CalendarWeekAiConfig,
  type CalendarWeekAiModelId,
  createDefaultCalendarWeekAiConfig,
  getCalendarWeekAiModel,
  withoutBreaks,
} from './models'

const CONFIG_KEY = 'calendar-week-ai-config-v2'
/** An older version knew one model only. */
const FIRST_CONFIG_KEY = 'calendar-week-ai-config-v1'
/** Whose settings they are: a key must not be spent, nor an address be served, by somebody else. */
const OWNER_KEY = 'calendar-week-ai-config-owner'
const CONSENT_KEY = 'calendar-week-ai-consent-v1'

const { OPENAI, SEEDREAM } = CALENDAR_WEEK_AI_MODEL_IDS
const FORMER_SEEDREAM = 'dola-seedream-5-0-pro-260628'
const RENAMED: Record<string, CalendarWeekAiModelId> = {
  'qwen-image-2.0': OPENAI,
  [FORMER_SEEDREAM]: SEEDREAM,
}

export const normalizeCalendarWeekAiApiKey = (text: string): string => text.replace(/\s/g, '')

/** Also of a record's text. What cannot be read becomes the default: the keys lie elsewhere. */
function normalizeCalendarWeekAiConfig(stored: unknown): CalendarWeekAiConfig {
  const { selectedModelId, models } = membersOf(stored)
  const chosen = textOf(selectedModelId)
  const entries = membersOf(models)
  const config = createDefaultCalendarWeekAiConfig()
  config.selectedModelId = getCalendarWeekAiModel(RENAMED[chosen] ?? chosen).id
  for (const { id, defaultBaseUrl } of CALENDAR_WEEK_AI_MODELS) {
    const former = id === SEEDREAM ? entries[FORMER_SEEDREAM] : undefined
    const entry = membersOf(entries[id] ?? former)
    const baseUrl = withoutBreaks(textOf(entry.baseUrl))
    const moved = id === SEEDREAM && baseUrl === FORMER_SEEDREAM_API_BASE
    config.models[id] = {
      apiKey: normalizeCalendarWeekAiApiKey(textOf(entry.apiKey)),
      baseUrl: moved ? defaultBaseUrl : baseUrl || defaultBaseUrl,
    }
  }
  return config
}

/** With the keys that only the secure storage may hold, or without any. */
async function withKeys(
  config: CalendarWeekAiConfig,
  keyOf: (id: CalendarWeekAiModelId) => Promise<string> | string,
): Promise<CalendarWeekAiConfig> {
  const models = { ...config.models }
  for (const { id } of CALENDAR_WEEK_AI_MODELS) {
    models[id] = { ...models[id], apiKey: await keyOf(id) }
  }
  return { ...config, models }
}

const writeRecord = async (config: CalendarWeekAiConfig): Promise<void> =>
  kvStore.set(CONFIG_KEY, JSON.stringify(await withKeys(config, () => '')))

/** Moves keys that lie in a record into the secure storage; the record may be emptied after that. */
async function moveKeys({ models }: CalendarWeekAiConfig): Promise<void> {
  for (const { id } of CALENDAR_WEEK_AI_MODELS) {
    if (models[id].apiKey) await secureStore.set(id, models[id].apiKey)
  }
}

async function readRecord(): Promise<CalendarWeekAiConfig | null> {
  const stored = await kvStore.get(CONFIG_KEY)
  if (stored !== null) {
    const config = normalizeCalendarWeekAiConfig(stored)
    await moveKeys(config)
    if (JSON.stringify(await withKeys(config, () => '')) !== stored) await writeRecord(config)
    return config
  }
  const first = await kvStore.get(FIRST_CONFIG_KEY)
  if (first === null) return null
  const config = normalizeCalendarWeekAiConfig({ models: { [OPENAI]: membersOf(first) } })
  await moveKeys(config)
  await writeRecord(config)
  await kvStore.remove(FIRST_CONFIG_KEY)
  return config
}

/** The user's models with their keys; the default ones where the user has saved none. */
export async function getCalendarWeekAiConfig(uid: string): Promise<CalendarWeekAiConfig> {
  const owner = await kvStore.get(OWNER_KEY)
  if (owner !== null && owner !== uid) return createDefaultCalendarWeekAiConfig()
  const config = await readRecord()
  if (!config) return createDefaultCalendarWeekAiConfig()
  // Older versions did not say whose they were.
  if (owner === null) await kvStore.set(OWNER_KEY, uid)
  return withKeys(config, async (id) => (await secureStore.get(id)) ?? '')
}

async function forget(): Promise<void> {
  for (const { id } of CALENDAR_WEEK_AI_MODELS) await secureStore.set(id, '')
  await kvStore.remove(CONFIG_KEY)
  await kvStore.remove(FIRST_CONFIG_KEY)
  await kvStore.remove(OWNER_KEY)
}

/**
 * Stores the settings, of the keys only those that differ from what the user saw before. Those of
 * another user go.
 */
export async function saveCalendarWeekAiConfig(
  uid: string,
  next: CalendarWeekAiConfig,
  before: CalendarWeekAiConfig,
): Promise<CalendarWeekAiConfig> {
  const config = normalizeCalendarWeekAiConfig(next)
  const owner = await kvStore.get(OWNER_KEY)
  if (owner !== null && owner !== uid) await forget()
  // First, so that no key is ever there without its owner.
  await kvStore.set(OWNER_KEY, uid)
  for (const { id } of CALENDAR_WEEK_AI_MODELS) {
    const { apiKey } = config.models[id]
    if (apiKey !== before.models[id].apiKey) await secureStore.set(id, apiKey)
  }
  await writeRecord(config)
  return config
}

/** When an account is closed, its keys go with it, and so do those that nobody has claimed. */
export async function forgetCalendarWeekAiConfig(uid: string): Promise<void> {
  const owner = await kvStore.get(OWNER_KEY)
  if (owner === null || owner === uid) await forget()
}

/** Whether the user of this device has agreed that services get what a poster shows. */
export const hasCalendarWeekAiConsent = async (): Promise<boolean> =>
  (await kvStore.get(CONSENT_KEY)) === 'true'

export const saveCalendarWeekAiConsent = (): Promise<void> => kvStore.set(CONSENT_KEY, 'true')
