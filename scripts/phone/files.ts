import { randomUUID } from 'node:crypto'
import {
  copyFileSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs'
import { fileURLToPath, pathToFileURL } from 'node:url'
import type { Members } from './display.js'

/** Sends a request where the app's server and the outside sites are played. */
export type Ask = (address: string, init?: RequestInit) => Promise<Response>

class Path {
  constructor(readonly uri: string) {}
  get path(): string {
    return fileURLToPath(this.uri)
  }
  get exists(): boolean {
    return existsSync(this.path)
  }
  validatePath(): void {}
  delete(): void {
    rmSync(this.path, { recursive: true, force: true })
  }
}

class FileSystemFile extends Path {
  get size(): number {
    return this.exists ? statSync(this.path).size : 0
  }
  create(): void {
    this.write('')
  }
  write(content: string | Uint8Array): void {
    writeFileSync(this.path, content)
  }
  text = async (): Promise<string> => readFileSync(this.path, 'utf8')
  bytes = async (): Promise<Uint8Array> => readFileSync(this.path)
  base64 = async (): Promise<string> => readFileSync(this.path, 'base64')
  move = async (to: Path): Promise<void> => renameSync(this.path, to.path)
  copy = async (to: Path): Promise<void> => copyFileSync(this.path, to.path)
}

class FileSystemDirectory extends Path {
  create(): void {
    mkdirSync(this.path, { recursive: true })
  }
  listAsRecords() {
    const entries = readdirSync(this.path, { withFileTypes: true })
    return entries.map((entry) => ({
      uri: `${this.uri}/${encodeURIComponent(entry.name)}`,
      isDirectory: entry.isDirectory(),
    }))
  }
}

/** The same file once more. */
export function copyOf(uri: string): string {
  const copy = `${uri}-${randomUUID()}`
  copyFileSync(fileURLToPath(uri), fileURLToPath(copy))
  return copy
}

interface Upload {
  httpMethod: string
  headers: Record<string, string>
}

/** The phone's files lie in a folder; whatever the app loads or sends goes by `ask`. */
export const fileSystem = (folder: string, ask: Ask): Members => ({
  documentDirectory: `${pathToFileURL(folder)}/documents`,
  cacheDirectory: `${pathToFileURL(folder)}/cache`,
  FileSystemFile,
  FileSystemDirectory,
  FileSystemUploadTask: class {
    async start(address: string, { path }: Path, { httpMethod: method, headers }: Upload) {
      const answer = await ask(address, { method, headers, body: readFileSync(path) })
      return { status: answer.status, body: await answer.text() }
    }
  },
  async downloadFileAsync(address: string, to: Path) {
    const answer = await ask(address)
    if (!answer.ok) throw new Error(`status: ${answer.status}`)
    writeFileSync(to.path, new Uint8Array(await answer.arrayBuffer()))
    return to.uri
  },
  info: (uri: string) => ({
    exists: existsSync(fileURLToPath(uri)),
    isDirectory: statSync(fileURLToPath(uri), { throwIfNoEntry: false })?.isDirectory() ?? false,
  }),
})
