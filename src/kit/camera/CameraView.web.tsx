import { useEffect, useEffectEvent, useRef } from 'react'
import { runCamera } from '@/platform/camera-view.web'
import type { SeenCode } from '@/platform/seen-code'
import type { CameraViewProps } from './CameraView'

export function CameraView({ onCode, onFailure }: CameraViewProps) {
  const video = useRef<HTMLVideoElement>(null)
  const report = useEffectEvent((code: SeenCode) => onCode(code))
  const fail = useEffectEvent((error: unknown) => onFailure(error))
  useEffect(() => {
    if (video.current)
      return runCamera(
        video.current,
        (code) => report(code),
        (error) => fail(error),
      )
  }, [])
  return <video ref={video} muted playsInline style={FILL} data-testid="camera" />
}

const FILL = {
  position: 'absolute',
  width: '100%',
  height: '100%',
  objectFit: 'cover',
} as const
