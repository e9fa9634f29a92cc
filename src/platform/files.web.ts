import { DownloadRefusal } from './download-refusal'
import type { FileEntry, Files } from './files'
import { httpRequest } from './http'
import { idb } from './idb.web'

/** Files lie in IndexedDB under their whole path; folders exist through the files in them. */
interface Stored {
  data: Blob
  modified: number
}

/** Addresses of what the user has picked in this page. */
const isPicked = (path: string): boolean => /^(blob|data):/.test(path)

async function find(path: string): Promise<Stored | undefined> {
  if (!isPicked(path)) return idb.get<Stored>('files', path)
  const response = await fetch(path)
  return { data: await response.blob(), modified: Date.now() }
}

async function read(path: string): Promise<Blob> {
  const stored = await find(path)
  if (!stored) throw new Error('there is no such file')
  return stored.data
}

/** The sizes of the files that this page has seen. */
const sizes = new Map<string, number>()

async function save(path: string, data: Blob): Promise<void> {
  await idb.set('files', path, { data, modified: Date.now() } satisfies Stored)
  sizes.set(path, data.size)
}

async function drop(path: string): Promise<void> {
  await idb.remove('files', path)
  sizes.delete(path)
}

const entryOf = (path: string, { data, modified }: Stored): FileEntry => ({
  path,
  name: path.slice(path.lastIndexOf('/') + 1),
  size: data.size,
  modified,
})

const folderOf = (path: string): string => (path.endsWith('/') ? path : `${path}/`)

const allPaths = async (): Promise<string[]> => (await idb.keys('files')).map(String)

/** Files are large. */
const PATIENCE_MS = 10 * 60_000

export const files: Files = {
  documents: '/documents/',
  cache: '/cache/',

  async info(path) {
    const stored = await find(path)
    if (!stored) return null
    sizes.set(path, stored.data.size)
    return entryOf(path, stored)
  },
  sizeNow: (path) => sizes.get(path) ?? 0,
  async list(folder) {
    const start = folderOf(folder)
    const paths = (await allPaths()).filter(
      (path) => path.startsWith(start) && !path.includes('/', start.length),
    )
    const entries = await Promise.all(paths.map((path) => files.info(path)))
    return entries.filter((entry) => entry !== null)
  },
  readText: async (path) => (await read(path)).text(),
  readBytes: async (path) => new Uint8Array(await (await read(path)).arrayBuffer()),
  async write(path, content) {
    await save(path, new Blob([content]))
  },
  async move(from, to) {
    await files.copy(from, to)
    if (from !== to) await drop(from)
  },
  async copy(from, to) {
    await save(to, await read(from))
  },
  async remove(path) {
    const paths = (await allPaths()).filter(
      (each) => each === path || each.startsWith(folderOf(path)),
    )
    await Promise.all(paths.map(drop))
  },
  async download(address, path, options) {
    const answer = await httpRequest(address, { timeout: PATIENCE_MS, ...options })
    const type = answer.headers.get('content-type') ?? ''
    // A refusal that nobody reads would keep its connection.
    const content = await answer.bytes()
    if (answer.status !== 200) throw new DownloadRefusal(answer.status)
    options?.check?.(content)
    await save(path, new Blob([content], { type }))
  },
  async upload(path, address, options) {
    const request = { ...options, method: 'PUT', body: await read(path) }
    const response = await httpRequest(address, request)
    return { status: response.status, body: await response.text() }
  },
}
