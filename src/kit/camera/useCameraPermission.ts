import { useEffect, useState } from 'react'
import { t } from '@/i18n/i18n'
import { requestCamera, watchCameraPermission } from '@/platform/camera'
import { openAppSettings } from '@/platform/links'
import type { CameraPermission } from '@/platform/seen-code'
import { showMsg } from '@/utils/toast'

/** Whether the camera may be used; null until that is known. */
export function useCameraPermission() {
  const [permission, setPermission] = useState<CameraPermission | null>(null)
  useEffect(
    () =>
      watchCameraPermission((next) =>
        // Some browsers grant it for once and say at the same time that they will ask again.
        setPermission((now) => (now === 'granted' && next === 'ask' ? now : next)),
      ),
    [],
  )

  const request = async (): Promise<boolean> => {
    const answer = await requestCamera()
    setPermission(answer)
    return answer !== 'refused'
  }

  /** Asks the system. One that had refused for good leaves it to its settings. */
  const ask = async () => {
    if ((await request()) || permission === 'ask') return
    if (!(await openAppSettings())) showMsg(t('permission_camera_blocked'))
  }
  return { permission, ask, request }
}
