import {
  BEST_SPEED,
  listContents,
  unzip,
  unzipWithPassword,
  zip as zipFiles,
} from 'react-native-zip-archive'
import { files } from './files'
import { ProtectedArchive } from './protected-archive'

interface UnpackOptions {
  /** The most bytes that the files may have together. */
  most: number
  /** Empty without one. */
  password: string
}

export interface Zip {
  /** Packs files, each under its own name, into a new archive. */
  pack(paths: readonly string[], target: string): Promise<void>
  /**
   * Takes the files of these names out of an archive into a new folder, and nothing else. Rejects when
   * one is missing, damaged or too large, and with a `ProtectedArchive` when the password is missing.
   */
  unpack(
    path: string,
    names: readonly string[],
    folder: string,
    options: UnpackOptions,
  ): Promise<void>
}

/** The native side knows paths, not addresses. */
const plain = (path: string): string =>
  path.startsWith('file://') ? decodeURI(path.slice('file://'.length)) : path

const LOOK_MS = 100

export const zip: Zip = {
  async pack(paths, target) {
    await zipFiles(paths.map(plain), plain(target), BEST_SPEED)
  },
  async unpack(path, names, folder, { most, password }) {
    const source = plain(path)
    const contents = await listContents(source)
    const members = names.map((name) => {
      const [member, second] = contents.filter((entry) => entry.path === name)
      if (!member || second || member.isDirectory) throw new Error(`the archive has no one ${name}`)
      return member
    })
    const isProtected = members.some(({ isEncrypted }) => isEncrypted)
    if (isProtected && !password) throw new ProtectedArchive()
    if (members.reduce((sum, { size }) => sum + size, 0) > most) {
      throw new Error('the archive is too large')
    }
    // An archive can lie about its sizes.
    const stopper = new AbortController()
    const size = () => names.reduce((sum, name) => sum + files.sizeNow(folder + name), 0)
    const timer = setInterval(() => {
      if (size() > most) stopper.abort()
    }, LOOK_MS)
    try {
      const options = { entries: [...names], signal: stopper.signal }
      if (isProtected) await unzipWithPassword(source, plain(folder), password, options)
      else await unzip(source, plain(folder), options)
    } finally {
      clearInterval(timer)
    }
    if (size() > most) throw new Error('the archive is too large')
  },
}
