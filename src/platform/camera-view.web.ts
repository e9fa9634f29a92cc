import { onForegroundChange } from './app-state'
import { closeCamera, openCamera } from './camera.web'
import { CodeReader } from './code-reader.web'
import type { SeenCode } from './seen-code'

const PAUSE_MS = 150
const FRAME_LENGTHS = [800]

const pause = () => new Promise((resolve) => setTimeout(resolve, PAUSE_MS))

async function show(
  video: HTMLVideoElement,
  signal: AbortSignal,
  report: (code: SeenCode) => void,
): Promise<void> {
  const stream = await openCamera()
  const reader = new CodeReader()
  const end = () => {
    closeCamera(stream)
    reader.end()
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
      const text = await reader.read(await createImageBitmap(video), FRAME_LENGTHS)
      if (text && !signal.aborted) report({ text, format: 'qr' })
      await pause()
    }
  } finally {
    end()
  }
}

/** Shows the camera and reports the codes that it sees. It is off while the page is hidden. */
export function runCamera(
  video: HTMLVideoElement,
  report: (code: SeenCode) => void,
  fail: (error: unknown) => void,
): () => void {
  let run = new AbortController()
  const start = () => {
    run = new AbortController()
    const { signal } = run
    show(video, signal, report).catch((error: unknown) => {
      if (!signal.aborted) fail(error)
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
