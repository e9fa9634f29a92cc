import { idb } from './idb.web'

interface Sealed {
  iv: Uint8Array<ArrayBuffer>
  data: ArrayBuffer
}

const KEY_NAME = '#key'

/** Pages served without https (save on this machine) get no cryptography: then secrets last for one visit. */
const sealing = globalThis.crypto?.subtle
const visit = new Map<string, string>()

let loadingKey: Promise<CryptoKey> | undefined

async function loadKey(): Promise<CryptoKey> {
  const known = await idb.get<CryptoKey>('secrets', KEY_NAME)
  if (known) return known
  // Not extractable: scripts can use the key through the browser but never read it.
  const key = await sealing.generateKey({ name: 'AES-GCM', length: 256 }, false, [
    'encrypt',
    'decrypt',
  ])
  await idb.set('secrets', KEY_NAME, key)
  return key
}

function key(): Promise<CryptoKey> {
  loadingKey ??= loadKey().catch((error) => {
    loadingKey = undefined
    throw error
  })
  return loadingKey
}

export const secureStore = {
  async get(name: string): Promise<string | null> {
    if (!sealing) return visit.get(name) ?? null
    const sealed = await idb.get<Sealed>('secrets', name)
    if (!sealed) return null
    const data = await sealing.decrypt({ name: 'AES-GCM', iv: sealed.iv }, await key(), sealed.data)
    return new TextDecoder().decode(data)
  },
  async set(name: string, value: string): Promise<void> {
    if (!sealing) {
      visit.set(name, value)
      return
    }
    if (value === '') {
      await idb.remove('secrets', name)
      return
    }
    const iv = crypto.getRandomValues(new Uint8Array(12))
    const data = await sealing.encrypt(
      { name: 'AES-GCM', iv },
      await key(),
      new TextEncoder().encode(value),
    )
    await idb.set('secrets', name, { iv, data } satisfies Sealed)
  },
}
