import { FORMER_SEEDREAM_API_BASE } from '@/constants/settings'
import { kvStore } from '@/platform/kv-store'
import { secureStore } from '@/platform/secure-store'
import { textOf } from '@/utils/text'
import { membersOf } from '../members'
import {
  createDefaultImageServiceConfig,
  getImageServiceModel,
  IMAGE_SERVICE_MODEL_IDS,
  IMAGE_SERVICE_MODELS,
  type ImageServiceConfig,
  type ImageServiceModelId,
  withoutBreaks,
} from './models'

const CONFIG_KEY = 'calendar-week-ai-config-v2'
/** An older version knew one model only. */
const FIRST_CONFIG_KEY = 'calendar-week-ai-config-v1'
/** Whose settings they are: a key must not be spent, nor an address be served, by somebody else. */
const OWNER_KEY = 'calendar-week-ai-config-owner'
const CONSENT_KEY = 'calendar-week-ai-consent-v1'

const { OPENAI, SEEDREAM } = IMAGE_SERVICE_MODEL_IDS
const FORMER_SEEDREAM = 'dola-seedream-5-0-pro-260628'
const RENAMED: Record<string, ImageServiceModelId> = {
  'qwen-image-2.0': OPENAI,
  [FORMER_SEEDREAM]: SEEDREAM,
}

export const normalizeImageServiceApiKey = (text: string): string => text.replace(/\s/g, '')

/** Also of a record's text. What cannot be read becomes the default: the keys lie elsewhere. */
function normalizeImageServiceConfig(stored: unknown): ImageServiceConfig {
  const { selectedModelId, models } = membersOf(stored)
  const chosen = textOf(selectedModelId)
  const entries = membersOf(models)
  const config = createDefaultImageServiceConfig()
  config.selectedModelId = getImageServiceModel(RENAMED[chosen] ?? chosen).id
  for (const { id, defaultBaseUrl } of IMAGE_SERVICE_MODELS) {
    const former = id === SEEDREAM ? entries[FORMER_SEEDREAM] : undefined
    const entry = membersOf(entries[id] ?? former)
    const baseUrl = withoutBreaks(textOf(entry.baseUrl))
    const moved = id === SEEDREAM && baseUrl === FORMER_SEEDREAM_API_BASE
    config.models[id] = {
      apiKey: normalizeImageServiceApiKey(textOf(entry.apiKey)),
      baseUrl: moved ? defaultBaseUrl : baseUrl || defaultBaseUrl,
    }
  }
  return config
}

/** With the keys that only the secure storage may hold, or without any. */
async function withKeys(
  config: ImageServiceConfig,
  keyOf: (id: ImageServiceModelId) => Promise<string> | string,
): Promise<ImageServiceConfig> {
  const models = { ...config.models }
  for (const { id } of IMAGE_SERVICE_MODELS) {
    models[id] = { ...models[id], apiKey: await keyOf(id) }
  }
  return { ...config, models }
}

const writeRecord = async (config: ImageServiceConfig): Promise<void> =>
  kvStore.set(CONFIG_KEY, JSON.stringify(await withKeys(config, () => '')))

/** Moves keys that lie in a record into the secure storage; the record may be emptied after that. */
async function moveKeys({ models }: ImageServiceConfig): Promise<void> {
  for (const { id } of IMAGE_SERVICE_MODELS) {
    if (models[id].apiKey) await secureStore.set(id, models[id].apiKey)
  }
}

async function readRecord(): Promise<ImageServiceConfig | null> {
  const stored = await kvStore.get(CONFIG_KEY)
  if (stored !== null) {
    const config = normalizeImageServiceConfig(stored)
    await moveKeys(config)
    if (JSON.stringify(await withKeys(config, () => '')) !== stored) await writeRecord(config)
    return config
  }
  const first = await kvStore.get(FIRST_CONFIG_KEY)
  if (first === null) return null
  const config = normalizeImageServiceConfig({ models: { [OPENAI]: membersOf(first) } })
  await moveKeys(config)
  await writeRecord(config)
  await kvStore.remove(FIRST_CONFIG_KEY)
  return config
}

/** The user's models with their keys; the default ones where the user has saved none. */
export async function getImageServiceConfig(uid: string): Promise<ImageServiceConfig> {
  const owner = await kvStore.get(OWNER_KEY)
  if (owner !== null && owner !== uid) return createDefaultImageServiceConfig()
  const config = await readRecord()
  if (!config) return createDefaultImageServiceConfig()
  // Older versions did not say whose they were.
  if (owner === null) await kvStore.set(OWNER_KEY, uid)
  return withKeys(config, async (id) => (await secureStore.get(id)) ?? '')
}

async function forget(): Promise<void> {
  for (const { id } of IMAGE_SERVICE_MODELS) await secureStore.set(id, '')
  await kvStore.remove(CONFIG_KEY)
  await kvStore.remove(FIRST_CONFIG_KEY)
  await kvStore.remove(OWNER_KEY)
}

/**
 * Stores the settings, of the keys only those that differ from what the user saw before. Those of
 * another user go.
 */
export async function saveImageServiceConfig(
  uid: string,
  next: ImageServiceConfig,
  before: ImageServiceConfig,
): Promise<ImageServiceConfig> {
  const config = normalizeImageServiceConfig(next)
  const owner = await kvStore.get(OWNER_KEY)
  if (owner !== null && owner !== uid) await forget()
  // First, so that no key is ever there without its owner.
  await kvStore.set(OWNER_KEY, uid)
  for (const { id } of IMAGE_SERVICE_MODELS) {
    const { apiKey } = config.models[id]
    if (apiKey !== before.models[id].apiKey) await secureStore.set(id, apiKey)
  }
  await writeRecord(config)
  return config
}

/** When an account is closed, its keys go with it, and so do those that nobody has claimed. */
export async function forgetImageServiceConfig(uid: string): Promise<void> {
  const owner = await kvStore.get(OWNER_KEY)
  if (owner === null || owner === uid) await forget()
}

/** Whether the user of this device has agreed that services get what a poster shows. */
export const hasImageServiceConsent = async (): Promise<boolean> =>
  (await kvStore.get(CONSENT_KEY)) === 'true'

export const saveImageServiceConsent = (): Promise<void> => kvStore.set(CONSENT_KEY, 'true')
