import { Camera } from 'expo-camera'
import { onForegroundChange } from './app-state'
import type { CameraPermission } from './seen-code'

export { findCodes } from './picture-codes'

interface Answer {
  granted: boolean
  canAskAgain: boolean
}

function read({ granted, canAskAgain }: Answer): CameraPermission {
  if (granted) return 'granted'
  return canAskAgain ? 'ask' : 'refused'
}

/** Reports whether the camera may be used, now and after each visit to the system's settings. */
export function watchCameraPermission(report: (permission: CameraPermission) => void): () => void {
  let watching = true
  const look = async () => {
    const answer = read(await Camera.getCameraPermissionsAsync())
    if (watching) report(answer)
  }
  void look()
  const stop = onForegroundChange((active) => {
    if (active) void look()
  })
  return () => {
    watching = false
    stop()
  }
}

export const requestCamera = async (): Promise<CameraPermission> =>
  read(await Camera.requestCameraPermissionsAsync())

/** Whether a picture of a code has to do where no camera can be held to the code itself. */
export const needsPictures = false
