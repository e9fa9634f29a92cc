import { useEffect, useState } from 'react'
import { ownWords, type Words } from '@/i18n/own-words'
import { requestCamera, watchCameraPermission } from '@/platform/camera'
import { openAppSettings } from '@/platform/links'
import type { CameraPermission } from '@/platform/seen-code'
import { showMsg } from '@/utils/toast'

const BLOCKED: Words = {
  en: 'The browser blocks the camera. Allow it beside the address of this page.',
  zh_cn: '浏览器已禁止使用相机，请在地址栏旁允许访问',
  zh_tw: '瀏覽器已禁止使用相機，請在網址列旁允許存取',
}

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

  /** Asks the system. One that had refused for good leaves it to its settings. */
  const ask = async () => {
    const answer = await requestCamera()
    setPermission(answer)
    if (answer !== 'refused' || permission === 'ask') return
    if (!(await openAppSettings())) showMsg(ownWords(BLOCKED))
  }
  return { permission, ask }
}
