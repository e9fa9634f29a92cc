/*
 * Opens and closes the browser's camera, tells whether it may be used, and finds codes in a
 * picture file. A stream from openCamera belongs to the caller, who must hand it to closeCamera.
 * watchCameraPermission combines the browser's permission with the list of devices and reports
 * anew when either changes.
 */
import { CodeReader } from './code-reader.web'
import { files } from './files'
import type { CameraPermission, CodeKind, SeenCode } from './seen-code'

/** The back camera, where there are several. Small print needs many pixels. */
export const openCamera = (): Promise<MediaStream> =>
  navigator.mediaDevices.getUserMedia({
    video: { facingMode: 'environment', width: { ideal: 1920 }, height: { ideal: 1080 } },
  })

export function closeCamera(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop()
}

async function hasCamera(): Promise<boolean> {
  const devices = await navigator.mediaDevices.enumerateDevices()
  return devices.some(({ kind }) => kind === 'videoinput')
}

const STATES = { granted: 'granted', prompt: 'ask', denied: 'refused' } as const

export function watchCameraPermission(report: (permission: CameraPermission) => void): () => void {
  const end = new AbortController()
  const watch = async () => {
    // Some browsers tell only when they are asked for the camera itself.
    const status = await navigator.permissions.query({ name: 'camera' }).catch(() => null)
    const look = async () => {
      // Without a camera the permission does not matter. Where the browser could not tell its
      // state, it counts as not asked yet, which gives 'ask'.
      const permission = (await hasCamera()) ? STATES[status?.state ?? 'prompt'] : 'missing'
      // The watch may have ended while the devices were being listed.
      if (!end.signal.aborted) report(permission)
    }
    status?.addEventListener('change', look, { signal: end.signal })
    navigator.mediaDevices.addEventListener('devicechange', look, { signal: end.signal })
    await look()
  }
  void watch()
  // One signal removes both listeners and silences a look that is still under way.
  return () => end.abort()
}

export async function requestCamera(): Promise<CameraPermission> {
  try {
    // Opening the camera is what brings up the browser's question; the stream itself is not
    // needed, so it is closed at once.
    closeCamera(await openCamera())
    return 'granted'
  } catch (error) {
    const reason = error instanceof Error && error.name
    if (reason === 'NotFoundError') return 'missing'
    // Another program may have the camera right now.
    return reason === 'NotAllowedError' ? 'refused' : 'granted'
  }
}

export const needsPictures = true

export async function findCodes(path: string, kinds: readonly CodeKind[]): Promise<SeenCode[]> {
  const file = new Blob([await files.readBytes(path)])
  // A file that the browser cannot decode counts as a picture without codes.
  const picture = await createImageBitmap(file).catch(() => null)
  if (!picture) return []
  const reader = new CodeReader()
  try {
    return await reader.read(picture, kinds)
  } finally {
    reader.end()
  }
}
