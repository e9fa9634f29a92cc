/*
 * Checks that image service settings stay split between two stores: the record with addresses and
 * the chosen model in kvStore, the keys in secureStore under the model's id. Some tests write a
 * record in an older shape and let getImageServiceConfig convert it; others save for two users in
 * turn and look at who is served what. Both stores are emptied before each test, as the owner and
 * the keys persist there.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { FORMER_SEEDREAM_API_BASE, OPENAI_API_BASE, SEEDREAM_API_BASE } from '@/constants/settings'
import { kvStore } from '@/platform/kv-store'
import { secureStore } from '@/platform/secure-store'
import { forgetImageServiceConfig, getImageServiceConfig, saveImageServiceConfig } from './config'
import { createDefaultImageServiceConfig, IMAGE_SERVICE_MODEL_IDS } from './models'

const { OPENAI, SEEDREAM } = IMAGE_SERVICE_MODEL_IDS
/**
 * These repeat names that config.ts keeps to itself; a change there has to be made here too, or
 * the old records would be written where nobody reads.
 */
const RECORD = 'calendar-week-ai-config-v2'
const FIRST_RECORD = 'calendar-week-ai-config-v1'

/**
 * Each model is given as a pair of key and address.
 */
const config = (selectedModelId: string, openai: string[], seedream: string[]) => {
  const [[openaiKey, openaiUrl], [seedreamKey, seedreamUrl]] = [openai, seedream]
  return {
    selectedModelId,
    models: {
      [OPENAI]: { apiKey: openaiKey, baseUrl: openaiUrl },
      [SEEDREAM]: { apiKey: seedreamKey, baseUrl: seedreamUrl },
    },
  }
}

beforeEach(async () => {
  for (const key of await kvStore.keys()) await kvStore.remove(key)
  // An empty text clears a key: reading it afterwards gives null, as the tests of forgetting
  // expect.
  for (const id of [OPENAI, SEEDREAM]) await secureStore.set(id, '')
})

// The key loses all white space, so " sk-\n1 " becomes "sk-1", while an address loses line breaks
// and outer blanks. A blank address gives the default one, and the former Seedream address gives
// the present one. The model that is gone falls back to OpenAI, but the address saved for Seedream
// stays.
it.each([
  [
    'the first version',
    FIRST_RECORD,
    { apiKey: ' sk-\n1 ', baseUrl: 'https://a.test/v1\r\n' },
    config(OPENAI, ['sk-1', 'https://a.test/v1'], ['', SEEDREAM_API_BASE]),
  ],
  [
    'a version with keys and former names',
    RECORD,
    {
      selectedModelId: 'dola-seedream-5-0-pro-260628',
      models: {
        [OPENAI]: { baseUrl: '  ' },
        'dola-seedream-5-0-pro-260628': { apiKey: 'sk-2', baseUrl: FORMER_SEEDREAM_API_BASE },
      },
    },
    config(SEEDREAM, ['', OPENAI_API_BASE], ['sk-2', SEEDREAM_API_BASE]),
  ],
  [
    'a model that is gone',
    RECORD,
    { selectedModelId: 'qwen-image-2.0', models: { [SEEDREAM]: { baseUrl: 'http://b.test' } } },
    config(OPENAI, ['', OPENAI_API_BASE], ['', 'http://b.test']),
  ],
])('reads %s and keeps no key in the open', async (_name, key, stored, expected) => {
  await kvStore.set(key, JSON.stringify(stored))
  expect(await getImageServiceConfig('ann')).toEqual(expected)
  expect(await kvStore.get(FIRST_RECORD)).toBeNull()
  expect(await kvStore.get(RECORD)).not.toContain('sk-')
  // The second reading starts from the rewritten record, which has no keys, so they must now come
  // from the secure storage.
  expect(await getImageServiceConfig('ann')).toEqual(expected)
})

it('leaves the next user no keys that an older version kept for a closed account', async () => {
  // No owner is stored beside this record, so the first user to read it would claim it, keys
  // included.
  await kvStore.set(RECORD, JSON.stringify(config(OPENAI, ['', 'https://a.test'], ['', ''])))
  await secureStore.set(OPENAI, 'sk-1')
  await forgetImageServiceConfig('ann')
  expect(await getImageServiceConfig('bob')).toEqual(createDefaultImageServiceConfig())
  expect(await secureStore.get(OPENAI)).toBeNull()
})

it('leaves the keys in an old record until they are safe', async () => {
  await kvStore.set(FIRST_RECORD, JSON.stringify({ apiKey: 'sk-1' }))
  // The keys are moved before the record is rewritten or removed. This failure therefore leaves
  // the old record whole, and the next reading can try again.
  vi.spyOn(secureStore, 'set').mockRejectedValueOnce(new Error('locked'))
  await expect(getImageServiceConfig('ann')).rejects.toThrow('locked')
  expect((await getImageServiceConfig('ann')).models[OPENAI].apiKey).toBe('sk-1')
})

it('serves only the user who has saved them, and writes only the keys that were changed', async () => {
  const empty = createDefaultImageServiceConfig()
  const save = (uid: string, id: typeof OPENAI | typeof SEEDREAM, apiKey: string) => {
    const models = { ...empty.models, [id]: { apiKey, baseUrl: 'https://a.test' } }
    // "Before" is always the empty configuration, so only a key that is not empty counts as
    // changed. Saving "sk-ann-2" for Seedream passes an empty OpenAI key on both sides, and
    // "sk-ann" stays.
    return saveImageServiceConfig(uid, { ...empty, models }, empty)
  }
  const keysOf = async (uid: string) => {
    const { models } = await getImageServiceConfig(uid)
    return [models[OPENAI].apiKey, models[SEEDREAM].apiKey]
  }
  await save('ann', OPENAI, 'sk-ann')
  await save('ann', SEEDREAM, 'sk-ann-2')
  expect(await keysOf('ann')).toEqual(['sk-ann', 'sk-ann-2'])
  expect(await getImageServiceConfig('bob')).toEqual(empty)

  // Bob is not the owner, so the save first clears everything of Ann's; otherwise her OpenAI key
  // would become his.
  await save('bob', SEEDREAM, 'sk-bob')
  expect(await keysOf('bob')).toEqual(['', 'sk-bob'])
  expect(await keysOf('ann')).toEqual(['', ''])

  // Ann owns nothing any more, so closing her account must not touch Bob's keys.
  await forgetImageServiceConfig('ann')
  expect(await keysOf('bob')).toEqual(['', 'sk-bob'])
  await forgetImageServiceConfig('bob')
  expect(await secureStore.get(SEEDREAM)).toBeNull()
})
