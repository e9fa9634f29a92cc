import { onForegroundChange } from './app-state'
import { closeCamera, openCamera } from './camera.web'
import { newCanvas } from './canvas.web'
import { CodeReader } from './code-reader.web'
import type { Photo } from './picked-image'
import type { CodeKind, SeenCode } from './seen-code'

const PAUSE_MS = 150
/** Without a connection the reader may not load. */
const READER_PAUSE_MS = 2000

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

interface CameraUse {
  /** What to look for now; nothing leaves the frames unread. */
  kinds: () => readonly CodeKind[]
  /** Told of the codes in a frame that has some. */
  report: (codes: SeenCode[]) => void
  /** Told whether what reads the codes is missing; it is tried again and again. */
  reportReader: (missing: boolean) => void
  fail: (error: unknown) => void
}

async function show(
  video: HTMLVideoElement,
  signal: AbortSignal,
  { kinds, report, reportReader }: CameraUse,
): Promise<void> {
  const stream = await openCamera()
  let reader: CodeReader | undefined
  const end = () => {
    closeCamera(stream)
    reader?.end()
    if (video.srcObject === stream) video.srcObject = null
  }
  if (signal.aborted) return end()
  // At once: nobody wants the camera's light to stay on for another picture.
  signal.addEventListener('abort', end)
  try {
    video.srcObject = stream
    await video.play()
    while (!signal.aborted) {
      if (stream.getTracks().some(({ readyState }) => readyState === 'ended')) {
        throw new Error('the camera is gone')
      }
      const wanted = kinds()
      if (wanted.length > 0) {
        const frame = await createImageBitmap(video)
        reader ??= new CodeReader()
        try {
          const codes = await reader.read(frame, wanted)
          reportReader(false)
          if (codes.length > 0 && !signal.aborted) report(codes)
        } catch (error) {
          // The camera itself is well, and photos can be taken; a new reader may do better.
          console.warn('[camera codes]:', error)
          reportReader(true)
          reader.end()
          reader = undefined
          await pause(READER_PAUSE_MS)
        }
      }
      await pause(PAUSE_MS)
    }
  } finally {
    end()
  }
}

/** Shows the camera and reports the codes that it sees. It is off while the page is hidden. */
export function runCamera(video: HTMLVideoElement, use: CameraUse): () => void {
  let run = new AbortController()
  const start = () => {
    run = new AbortController()
    const { signal } = run
    show(video, signal, use).catch((error: unknown) => {
      if (!signal.aborted) use.fail(error)
    })
  }
  const stopWatching = onForegroundChange((active) => {
    run.abort()
    if (active) start()
  })
  start()
  return () => {
    stopWatching()
    run.abort()
  }
}

/** A camera's photos are larger than its film, but not every camera and browser takes any. */
async function photoOf(track: MediaStreamTrack): Promise<Blob | null> {
  if (!('ImageCapture' in window)) return null
  return new ImageCapture(track).takePhoto().catch(() => null)
}

function frameOf(video: HTMLVideoElement): Promise<Blob> {
  const { canvas, context } = newCanvas(video.videoWidth, video.videoHeight, true)
  context.drawImage(video, 0, 0)
  return canvas.convertToBlob({ type: 'image/jpeg', quality: 0.95 })
}

/** What the camera sees; null while it shows nothing yet. */
export async function photograph(video: HTMLVideoElement): Promise<Photo | null> {
  const stream = video.srcObject instanceof MediaStream ? video.srcObject : null
  const [track] = stream?.getVideoTracks() ?? []
  if (!track || video.videoWidth === 0) return null
  const file = (await photoOf(track)) ?? (await frameOf(video))
  return { path: URL.createObjectURL(file), filename: 'photo.jpg' }
}
