import { Directory, File, Paths, UploadType } from 'expo-file-system'
import { DownloadRefusal } from './download-refusal'
import { type HttpRequest, headersOf } from './http-request'
import { overHttps } from './over-https'

export interface FileEntry {
  path: string
  name: string
  /** Bytes. */
  size: number
  /** Milliseconds since the epoch. */
  modified: number
}

export interface DownloadOptions extends Pick<HttpRequest, 'headers' | 'signal' | 'onProgress'> {
  /** Sees the whole file before it is kept, and throws to refuse it. */
  check?: (content: Uint8Array) => void
}

/**
 * The app's own files. What a picker hands over can be read by its address like a file. Writing,
 * moving, copying and downloading make missing folders and replace what was there.
 */
export interface Files {
  /** Both folders end in "/". */
  documents: string
  /** The system may empty it. */
  cache: string
  /** Null when there is no such file. */
  info(path: string): Promise<FileEntry | null>
  /**
   * The size at once, 0 without such a file. A browser knows the files that this page has listed,
   * asked about or written.
   */
  sizeNow(path: string): number
  /** The files of a folder, without those of folders in it. */
  list(folder: string): Promise<FileEntry[]>
  readText(path: string): Promise<string>
  readBytes(path: string): Promise<Uint8Array<ArrayBuffer>>
  write(path: string, content: string | Uint8Array<ArrayBuffer>): Promise<void>
  move(from: string, to: string): Promise<void>
  copy(from: string, to: string): Promise<void>
  /** Removes a file or a folder with all that it holds. */
  remove(path: string): Promise<void>
  /**
   * The file appears under its name only when it is whole. Rejects with a `DownloadRefusal` when the
   * site answers with another status than 200.
   */
  download(address: string, path: string, options?: DownloadOptions): Promise<void>
  /** Sends the file as the body of a PUT request. */
  upload(
    path: string,
    address: string,
    options?: Pick<HttpRequest, 'headers' | 'signal'>,
  ): Promise<{ status: number; body: string }>
}

const withSlash = (address: string): string => (address.endsWith('/') ? address : `${address}/`)

const addressOf = (path: string): string => (path.startsWith('/') ? `file://${path}` : path)

const fileAt = (path: string): File => new File(addressOf(path))

function fileInFolder(path: string): File {
  const file = fileAt(path)
  file.parentDirectory.create({ intermediates: true, idempotent: true })
  return file
}

const entryOf = (file: File): FileEntry => ({
  path: file.uri,
  name: file.name,
  size: file.size,
  modified: file.lastModified ?? 0,
})

/** The platforms tell the status of a refused download in their words only. */
function refusalOf(error: unknown): unknown {
  const status = error instanceof Error && /(?:status:?|HTTP) (\d{3})\b/.exec(error.message)?.[1]
  return status ? new DownloadRefusal(Number(status)) : error
}

export const files: Files = {
  documents: withSlash(Paths.document.uri),
  cache: withSlash(Paths.cache.uri),

  async info(path) {
    const file = fileAt(path)
    return file.exists ? entryOf(file) : null
  },
  sizeNow(path) {
    const file = fileAt(path)
    return file.exists ? file.size : 0
  },
  async list(folder) {
    const directory = new Directory(addressOf(folder))
    if (!directory.exists) return []
    return directory.list().flatMap((entry) => (entry instanceof File ? [entryOf(entry)] : []))
  },
  readText: async (path) => fileAt(path).text(),
  readBytes: async (path) => fileAt(path).bytes(),
  async write(path, content) {
    const file = fileInFolder(path)
    file.create({ overwrite: true })
    file.write(content)
  },
  async move(from, to) {
    await fileAt(from).move(fileInFolder(to), { overwrite: true })
  },
  async copy(from, to) {
    await fileAt(from).copy(fileInFolder(to), { overwrite: true })
  },
  async remove(path) {
    const address = addressOf(path)
    const { exists, isDirectory } = Paths.info(address)
    if (exists) (isDirectory ? new Directory(address) : new File(address)).delete()
  },
  async download(address, path, { headers, signal, onProgress, check } = {}) {
    // The system clears it away when the app ends in the middle.
    const part = fileInFolder(`${files.cache}${Math.random().toString(36).slice(2)}.part`)
    try {
      await File.downloadFileAsync(overHttps(address), part, {
        headers: headersOf({ headers }),
        idempotent: true,
        signal,
        onProgress: ({ bytesWritten, totalBytes }) =>
          onProgress?.(bytesWritten, totalBytes > 0 ? totalBytes : undefined),
      })
      check?.(await part.bytes())
      await part.move(fileInFolder(path), { overwrite: true })
    } catch (error) {
      if (part.exists) part.delete()
      throw refusalOf(error)
    }
  },
  async upload(path, address, { headers, signal } = {}) {
    return fileAt(path).upload(address, {
      httpMethod: 'PUT',
      uploadType: UploadType.BINARY_CONTENT,
      headers,
      signal,
      // After another one iOS starts the app by itself, behind a locked screen where it can read no token.
      sessionType: 'foreground',
    })
  },
}
