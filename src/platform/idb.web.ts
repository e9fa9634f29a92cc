/** Small records in the browser's IndexedDB, one object store for each use. */
const STORES = ['kv', 'secrets', 'files'] as const
type StoreName = (typeof STORES)[number]

let opening: Promise<IDBDatabase> | undefined

function open(): Promise<IDBDatabase> {
  opening ??= new Promise<IDBDatabase>((resolve, reject) => {
    const request = indexedDB.open('nomra', 1)
    request.onupgradeneeded = () => {
      for (const name of STORES) request.result.createObjectStore(name)
    }
    request.onsuccess = () => {
      // Another tab that wants to upgrade the store must not wait for this one.
      request.result.onversionchange = () => {
        request.result.close()
        opening = undefined
      }
      resolve(request.result)
    }
    request.onerror = () => reject(request.error)
  }).catch((error) => {
    opening = undefined
    throw error
  })
  return opening
}

type Work<T> = (store: IDBObjectStore) => IDBRequest<T>

const attempt = <T>(
  database: IDBDatabase,
  store: StoreName,
  mode: IDBTransactionMode,
  work: Work<T>,
): Promise<T> =>
  new Promise<T>((resolve, reject) => {
    const transaction = database.transaction(store, mode)
    const request = work(transaction.objectStore(store))
    transaction.oncomplete = () => resolve(request.result)
    // A failed request ends here too; only now the reason is known.
    transaction.onabort = () => reject(transaction.error)
  })

/** What browsers say of a connection that they have closed themselves, as to pages in the background. */
const CLOSED = ['InvalidStateError', 'UnknownError', 'AbortError']

async function run<T>(store: StoreName, mode: IDBTransactionMode, work: Work<T>): Promise<T> {
  const used = open()
  const database = await used
  try {
    return await attempt(database, store, mode, work)
  } catch (error) {
    if (!(error instanceof DOMException) || !CLOSED.includes(error.name)) throw error
    if (opening === used) opening = undefined
    // What others have begun on it still ends.
    database.close()
    return attempt(await open(), store, mode, work)
  }
}

export const idb = {
  get: <T>(store: StoreName, key: string) =>
    run<T | undefined>(store, 'readonly', (rows) => rows.get(key)),
  set: (store: StoreName, key: string, value: unknown) =>
    run(store, 'readwrite', (rows) => rows.put(value, key)),
  remove: (store: StoreName, key: string) => run(store, 'readwrite', (rows) => rows.delete(key)),
  keys: (store: StoreName) => run(store, 'readonly', (rows) => rows.getAllKeys()),
}
