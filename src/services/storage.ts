import { IMAGE_HOST, STORAGE } from '@/constants/settings'
import type { TextKey } from '@/i18n/i18n'
import { failureText, knownReason } from '@/i18n/known-reason'
import { files } from '@/platform/files'
import type { PickedImage } from '@/platform/picked-image'
import { reduce } from '@/platform/picture-size'
import type { Envelope, StorageCredentials, StorageListing } from '@/types/server'
import { uuid } from '@/utils/id'
import { Alert } from '@/utils/overlays'
import { showMsg, whileLoading } from '@/utils/toast'
import { get } from './client'
import { AT_A_FORM, exchange, HttpError, logFailure } from './exchange'
import { currentSession } from './session'

/** The loading indicator around uploads, which may take long. */
export const UPLOADING = { text: '上传中', longest: 600_000 }

/** An upload must not outlive the credentials with which it began. */
const CREDENTIALS_MARGIN_MS = 5 * 60_000

/** Behind a proxy our own server may not know by which name and protocol it is reached. */
const asReached = (address: string): string =>
  STORAGE ? address.replace(/^https?:\/\/[^/]+\/storage(?=\/|$)/, STORAGE) : address

let held: (StorageCredentials & { uid: string }) | undefined

async function getCredentials(): Promise<StorageCredentials> {
  const { uid } = currentSession()
  const rest = held?.uid === uid ? Date.parse(held.expiration) - Date.now() : 0
  if (held && rest > CREDENTIALS_MARGIN_MS) return held
  const answer = await get<Envelope<StorageCredentials>>('oss/sts', {}, AT_A_FORM)
  if (answer?.code !== 200 || !answer.data) throw new Error('the storage cannot be reached')
  held = { ...answer.data, endpoint: asReached(answer.data.endpoint), uid }
  return held
}

type Ask<T> = (endpoint: string, headers: { Authorization: string }) => Promise<T>

/** Credentials can end before their time, with the sign-in; then new ones are asked for once. */
async function askStorage<T>(ask: Ask<T>): Promise<T> {
  const attempt = async () => {
    const { endpoint, securityToken } = await getCredentials()
    return ask(endpoint, { Authorization: securityToken })
  }
  try {
    return await attempt()
  } catch (error) {
    if (!(error instanceof HttpError) || error.status !== 401) throw error
    held = undefined
    return attempt()
  }
}

const PATIENCE_MS = 30_000
/** Bytes in a millisecond; below that nothing moves any more. */
const SLOWEST = 10

/** An upload that hangs must not hold up the screen that waits for it. */
async function upload(path: string, address: string, headers: Record<string, string>) {
  const stopper = new AbortController()
  const size = (await files.info(path))?.size ?? 0
  const timer = setTimeout(() => stopper.abort(), PATIENCE_MS + size / SLOWEST)
  try {
    return await files.upload(path, address, { headers, signal: stopper.signal })
  } finally {
    clearTimeout(timer)
  }
}

/** Answers the address of the stored object. */
const storeFile = (path: string, key: string, type: string): Promise<string> =>
  askStorage(async (endpoint, headers) => {
    const address = `${endpoint}/${encodeURI(key)}`
    const { status } = await upload(path, address, { ...headers, 'Content-Type': type })
    if (status !== 200) throw new HttpError(status, {})
    return address
  })

const CONTENT_TYPES: Record<string, string> = {
  png: 'image/png',
  gif: 'image/gif',
  webp: 'image/webp',
  heic: 'image/heic',
  heif: 'image/heif',
}

const MOST_KILOBYTES = 10240
const SHORTER_SIDE = 1536

type PictureKind = 'feed' | 'cover' | 'ticket' | 'avatar'

/** Without its size in pixels a picture is uploaded as it is. */
export type PictureFile = Pick<PickedImage, 'path'> & Partial<PickedImage>

export interface UploadResult {
  /** The picture's public address; empty when nothing was uploaded. */
  image: string
  /** Its name. */
  did: string
  /** Why there is none, where the user can do something about it and has not been told. */
  reason?: TextKey
}

const NOTHING: UploadResult = { image: '', did: '' }

const extensionOf = ({ filename, path }: PictureFile): string =>
  /\.(\w+)$/.exec(filename || path)?.[1].toLowerCase() ?? 'jpg'

/** The file of a smaller JPEG, where the picture is larger than anybody looks at it. */
async function reduceLarge(picture: PictureFile, kind: PictureKind): Promise<string | null> {
  const { path, width = 0, height = 0 } = picture
  const scale = SHORTER_SIDE / Math.min(width, height)
  if (kind === 'avatar' || extensionOf(picture) === 'gif' || !(scale < 1)) return null
  try {
    return await reduce(path, Math.round(width * scale), Math.round(height * scale))
  } catch (error) {
    logFailure('picture size', error)
    return null
  }
}

async function storePicture(picture: PictureFile, kind: PictureKind, name: string) {
  const reduced = await reduceLarge(picture, kind)
  try {
    const extension = reduced ? 'jpg' : extensionOf(picture)
    // The name can come from a catalogue; it must stay one part of the address.
    const file = `${name.replace(/[\\/?#%\s]+/g, '-')}_${uuid()}.${extension}`
    const key = `${kind}/${file}`
    const address = await storeFile(
      reduced ?? picture.path,
      key,
      CONTENT_TYPES[extension] ?? 'image/jpeg',
    )
    return IMAGE_HOST ? `${IMAGE_HOST}/${encodeURI(key)}` : address
  } finally {
    if (reduced) await files.remove(reduced)
  }
}

interface UploadOptions {
  /** What the picture's name begins with; else the user and the time. */
  name?: string
  /** Whether the loading indicator shows, unless the caller has one of its own. */
  loading?: boolean
  /** Leaves it to the caller to tell the user of a failure. */
  silent?: boolean
}

/**
 * Uploads a picture. Rejects when the server gives no access to the storage; after any other failure
 * the user has been told, and the answer is empty.
 */
export async function uploadPhoto(
  uid: string,
  picture: PictureFile,
  kind: PictureKind = 'feed',
  { name = '', loading = true, silent = false }: UploadOptions = {},
): Promise<UploadResult> {
  await getCredentials()
  if (!picture.path) return NOTHING
  if ((picture.size ?? 0) / 1024 > MOST_KILOBYTES) {
    showMsg('上传的图片不大于10MB')
    return NOTHING
  }
  const did = name || uid.slice(0, 10) + String(Date.now()).slice(-10)
  const upload = () => storePicture(picture, kind, did)
  try {
    return { image: await (loading ? whileLoading(upload, UPLOADING) : upload()), did }
  } catch (error) {
    logFailure('uploadPhoto', error)
    if (silent) return { ...NOTHING, reason: knownReason(error) }
    const title = '图片上传失败'
    const message = failureText(error, error instanceof Error ? error.message : '')
    if (!Alert.show({ title, message })) showMsg('图片上传失败，请重新登陆')
    return NOTHING
  }
}

/** Replaces the user's cloud copy by a backup archive; null after a failure, which the user is told. */
export function uploadFile(uid: string, path: string): Promise<string | null> {
  const upload = async () => {
    // Without a connection this may already take long.
    await getCredentials()
    if (!/_\d+\.zip$/.test(path) || !(await files.info(path))) {
      showMsg('无效的资源')
      return null
    }
    try {
      return await storeFile(path, `backup/${uid}.zip`, 'application/zip')
    } catch (error) {
      logFailure('uploadFile', error)
      showMsg(failureText(error, '备份上传失败，请重新登陆后尝试'))
      return null
    }
  }
  return whileLoading(upload, UPLOADING)
}

/** Fetches the user's cloud copy and answers its local path; null when there is none. */
export async function downloadBackupFile(
  uid: string,
  signal?: AbortSignal,
): Promise<string | null> {
  try {
    const answer = await get<Envelope<{ url: string }>>('backup/download-url', {}, { signal })
    if (answer?.code !== 200 || !answer.data?.url) return null
    const path = `${files.documents}nomra_${uid}_cloud.zip`
    await files.download(asReached(answer.data.url), path, { signal })
    return path
  } catch (error) {
    logFailure('downloadBackupFile', error)
    return null
  }
}

/**
 * The same for whoever waits in front of it: a copy that is not whole after so many milliseconds counts
 * as none. The caller removes the file after its use.
 */
export async function reloadDatabaseByBackupFile(
  uid: string,
  patience = UPLOADING.longest,
): Promise<string | null> {
  const stopper = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  const late = new Promise<null>((resolve) => {
    timer = setTimeout(() => {
      stopper.abort()
      resolve(null)
    }, patience)
  })
  try {
    return await Promise.race([downloadBackupFile(uid, stopper.signal), late])
  } finally {
    clearTimeout(timer)
  }
}

/** What the user has stored under keys that begin so; empty on any failure. */
export async function listObjects(prefix: string): Promise<StorageListing> {
  try {
    return await askStorage(async (endpoint, headers) => {
      const response = await exchange(`${endpoint}?prefix=${encodeURIComponent(prefix)}`, {
        headers,
      })
      return response.json()
    })
  } catch (error) {
    logFailure('listObjects', error)
    return { objects: [] }
  }
}
