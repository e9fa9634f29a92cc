import { mkdtempSync, rmSync, statSync } from 'node:fs'
import { cp, mkdir, readdir, readFile, rename, rm, stat, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { basename, dirname, join } from 'node:path'
import { DownloadRefusal } from './download-refusal'
import type { FileEntry, Files } from './files'
import { httpRequest } from './http'

const root = mkdtempSync(join(tmpdir(), 'nomra-files-'))
process.once('exit', () => rmSync(root, { recursive: true, force: true }))

const missing = (error: NodeJS.ErrnoException): null => {
  if (error.code === 'ENOENT') return null
  throw error
}

async function inFolder(path: string): Promise<string> {
  await mkdir(dirname(path), { recursive: true })
  return path
}

export const files: Files = {
  documents: join(root, 'documents/'),
  cache: join(root, 'cache/'),

  async info(path): Promise<FileEntry | null> {
    const found = await stat(path).catch(missing)
    if (!found?.isFile()) return null
    return { path, name: basename(path), size: found.size, modified: found.mtimeMs }
  },
  sizeNow: (path) => statSync(path, { throwIfNoEntry: false })?.size ?? 0,
  async list(folder) {
    const names = (await readdir(folder).catch(missing)) ?? []
    const entries = await Promise.all(names.map((name) => files.info(join(folder, name))))
    return entries.filter((entry) => entry !== null)
  },
  readText: (path) => readFile(path, 'utf8'),
  readBytes: async (path) => new Uint8Array(await readFile(path)),
  write: async (path, content) => writeFile(await inFolder(path), content),
  move: async (from, to) => rename(from, await inFolder(to)),
  copy: async (from, to) => cp(from, await inFolder(to)),
  remove: (path) => rm(path, { recursive: true, force: true }),
  async download(address, path, options) {
    const answer = await httpRequest(address, options)
    if (answer.status !== 200) throw new DownloadRefusal(answer.status)
    const content = await answer.bytes()
    options?.check?.(content)
    await files.write(path, content)
  },
  async upload(path, address, options) {
    const request = { ...options, method: 'PUT', body: await files.readBytes(path) }
    const response = await httpRequest(address, request)
    return { status: response.status, body: await response.text() }
  },
}
