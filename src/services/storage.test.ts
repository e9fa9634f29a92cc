/*
 * Tests uploads, listings and the cloud copy against the app's own server, started for this run,
 * with real files and requests except where a test replaces one call. Each test begins signed in
 * as the same user with an empty record of what was shown, and some then switch users to see whose
 * access counts. Alerts, messages and the loading state all land in that one array, so their order
 * can be checked as well.
 */
import type { IncomingMessage } from 'node:http'
import { afterAll, beforeEach, expect, it, vi } from 'vitest'
import { files } from '@/platform/files'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { Alert } from '@/utils/overlays'
import { setToastHost } from '@/utils/toast'
import { proofOf, startServer } from './server-fixture'

/**
 * The server must run before the imports below, because the services read its address from the
 * environment as they load.
 */
const server = await startServer()
const { appleLogin } = await import('./account')
const { downloadBackupFile, listObjects, reloadDatabaseByBackupFile, uploadFile, uploadPhoto } =
  await import('./storage')
const { uploadPictures } = await import('./upload-pictures')

afterAll(server.stop)

/** What the user sees, in its order. */
const seen: unknown[] = []
Alert.setHost({ show: ({ title }) => seen.push(title), hide: () => {} })
setToastHost({
  showMsg: (text) => seen.push(text),
  // Loading is recorded as a boolean, so one upload that goes well leaves true, false.
  showLoading: async (on) => {
    seen.push(on)
  },
  updateLoading: (text) => seen.push(text),
})

const signIn = (appleId: string) =>
  appleLogin({ appleId, email: '', nickname: '', identityToken: proofOf('apple', appleId) })

/**
 * Writes as many bytes as it reports; a test can overwrite the reported size without touching the
 * file.
 */
async function pictureOf(size: number, name = 'photo.PNG') {
  const path = files.cache + name
  await files.write(path, new Uint8Array(size).fill(7))
  return { path, filename: name, size }
}

beforeEach(async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  await signIn('ann')
  // Emptied after the sign-in, so that nothing shown by it counts towards a test.
  seen.length = 0
})

it('uploads pictures under credentials that it asks for once', async () => {
  // The spy lets the requests through and just counts them.
  const asked = vi.spyOn(globalThis, 'fetch')
  const { uid } = store.get(userInfoAtom)
  const picture = await pictureOf(2000)
  const named = await uploadPhoto(uid, picture, 'feed', { name: 'letterboxd/film?1' })
  expect(named.did).toBe('letterboxd/film?1')
  // The slash and the question mark of the name become hyphens in the address, and the extension
  // is in lower case, while did keeps the name as given.
  expect(named.image).toMatch(/\/storage\/feed\/letterboxd-film-1_\w{24}\.png$/)
  const large = { ...picture, width: 4000, height: 2000 }
  const reduced = await uploadPhoto(uid, large, 'cover')
  // Without a name the file is called after the first ten characters of the uid and ten digits;
  // this large PNG is stored as a JPEG.
  expect(reduced.image).toMatch(new RegExp(`/cover/${uid.slice(0, 10)}\\d{10}_\\w{24}\\.jpg$`))
  expect(asked.mock.calls.filter(([url]) => String(url).includes('oss/sts'))).toHaveLength(1)
  expect(seen).toEqual([true, false, true, false])
  const stored = await fetch(named.image)
  expect(stored.headers.get('content-type')).toBe('image/png')
  expect((await stored.arrayBuffer()).byteLength).toBe(2000)
  // The smaller version made for the upload must not stay behind in the cache.
  expect((await files.list(files.cache)).map(({ name }) => name)).toEqual(['photo.PNG'])
})

it('finds the storage behind a proxy that hides by which name it is reached', async () => {
  const hide = ({ headers }: IncomingMessage) => {
    headers.host = 'upstream.invalid'
  }
  await signIn('behind a proxy')
  // Prepended so that the host is already replaced when the server's own listener sees the
  // request.
  server.http.prependListener('request', hide)
  const { uid } = store.get(userInfoAtom)
  const { image } = await uploadPhoto(uid, await pictureOf(2000))
  expect((await fetch(image)).status).toBe(200)
  const path = `${files.cache}nomra_1.zip`
  await files.write(path, new Uint8Array(2000))
  expect(await uploadFile(uid, path)).toContain(server.address)
  expect(await downloadBackupFile(uid)).toContain(uid)
  // Later tests share this server and need its real host name again.
  server.http.off('request', hide)
})

it('tells of an upload that the server does not live to see through, and can repeat it', async () => {
  const { uid } = store.get(userInfoAtom)
  const picture = await pictureOf(9_000_000)
  // The listener puts itself back for each request until a PUT comes, then cuts the connection at
  // the first piece of the body. After that it is gone, so the second upload gets through.
  server.http.once('request', function die(request) {
    if (request.method === 'PUT') request.once('data', () => request.destroy())
    else server.http.once('request', die)
  })
  expect(await uploadPhoto(uid, picture)).toEqual({ image: '', did: '' })
  expect(seen).toEqual([true, false, '图片上传失败'])
  expect(await listObjects(`feed/${uid.slice(0, 10)}`)).toEqual({ objects: [] })
  const { image } = await uploadPhoto(uid, picture)
  expect((await (await fetch(image)).arrayBuffer()).byteLength).toBe(9_000_000)
})

it('uploads several pictures in their order and leaves a place for those that fail', async () => {
  const { uid } = store.get(userInfoAtom)
  const small = await pictureOf(2000)
  // Only the stated size is above the limit, 11,534,336 bytes; the file itself still has 2000.
  const large = { ...small, size: 11 * 1024 * 1024 }
  const pictures = [large, small, small].map((file) => ({ width: 0, height: 0, ...file }))
  const results = await uploadPictures(uid, pictures)
  expect(results.map(({ image }) => image !== '')).toEqual([false, true, true])
  expect(seen).toEqual(['上传中 1/3', '上传的图片不大于10MB', '上传中 2/3', '上传中 3/3'])

  // Another user needs access of their own; without it the others are not tried.
  await signIn('bob')
  seen.length = 0
  // Just the first request fails, which is the one for bob's access. The progress stops at 1/3,
  // yet every picture still gets its empty result.
  vi.spyOn(globalThis, 'fetch').mockRejectedValueOnce(new TypeError('no network'))
  const refused = await uploadPictures(store.get(userInfoAtom).uid, pictures)
  expect(refused).toEqual(pictures.map(() => ({ image: '', did: '' })))
  expect(seen).toEqual(['上传中 1/3'])
})

it('gives up an upload that hangs', async () => {
  const { uid } = store.get(userInfoAtom)
  const picture = await pictureOf(10_000)
  // This upload settles only when its signal is aborted, so the test would hang if no time limit
  // were set.
  vi.spyOn(files, 'upload').mockImplementationOnce(
    (_path, _address, options) =>
      new Promise((_done, fail) => options?.signal?.addEventListener('abort', fail)),
  )
  // Only setTimeout is faked, which leaves the other timers and the clock real.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const hanging = uploadPhoto(uid, picture)
  // The upload has to be under way before the time is moved on.
  await vi.waitFor(() => expect(files.upload).toHaveBeenCalled())
  await vi.advanceTimersByTimeAsync(60_000)
  vi.useRealTimers()
  expect(await hanging).toEqual({ image: '', did: '' })
  expect(seen).toEqual([true, false, '图片上传失败'])
})

it('keeps one cloud copy, for its owner only', async () => {
  const { uid } = store.get(userInfoAtom)
  expect(await downloadBackupFile(uid)).toBeNull()
  // Two files with different times in their names go to the same place, so the second replaces the
  // first.
  for (const [time, text] of [
    ['1700000000000', 'old'],
    ['1700000000001', 'new'],
  ]) {
    const path = `${files.documents}nomra_${uid}_${time}.zip`
    await files.write(path, text)
    expect(await uploadFile(uid, path)).toContain(`backup/${uid}.zip`)
  }
  expect((await listObjects(`backup/${uid}.zip`)).objects).toHaveLength(1)
  const copy = await downloadBackupFile(uid)
  expect(copy && (await files.readText(copy))).toBe('new')

  // By the device's clock the credentials are still good.
  server.clock.ahead = 2 * 60 * 60_000
  // The server now sees the credentials as two hours older, and the listing must still succeed.
  expect((await listObjects('backup/')).objects).toHaveLength(1)
  await signIn('bob')
  expect((await listObjects('backup/')).objects).toHaveLength(0)
})

it('does without a cloud copy that does not come in time', async () => {
  const { uid } = store.get(userInfoAtom)
  const path = `${files.documents}nomra_${uid}_1.zip`
  await files.write(path, 'copy')
  await uploadFile(uid, path)
  let signal: AbortSignal | undefined
  vi.spyOn(files, 'download').mockImplementationOnce((_address, _path, options) => {
    signal = options?.signal
    // Never settles, not even on abort, so the caller has to stop waiting by itself as well as
    // abort the signal.
    return new Promise(() => {})
  })
  expect(await reloadDatabaseByBackupFile(uid, 500)).toBeNull()
  expect(signal?.aborted).toBe(true)
  // The replacement held for one call; this one really downloads, with the default patience.
  expect(await reloadDatabaseByBackupFile(uid)).toMatch(/\.zip$/)
})
