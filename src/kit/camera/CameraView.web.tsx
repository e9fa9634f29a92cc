import { useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react'
import { photograph, runCamera } from '@/platform/camera-view.web'
import type { SeenCode } from '@/platform/seen-code'
import type { CameraViewProps } from './CameraView'

export function CameraView({ ref, kinds, onCodes, onFailure }: CameraViewProps) {
  const video = useRef<HTMLVideoElement>(null)
  const wanted = useEffectEvent(() => kinds)
  const report = useEffectEvent((codes: SeenCode[]) => onCodes(codes))
  const fail = useEffectEvent((error: unknown) => onFailure(error))
  useImperativeHandle(ref, () => ({
    takePicture: async () => video.current && photograph(video.current),
  }))
  useEffect(() => {
    if (video.current)
      return runCamera(video.current, {
        kinds: () => wanted(),
        report: (codes) => report(codes),
        fail: (error) => fail(error),
      })
  }, [])
  return <video ref={video} muted playsInline style={FILL} data-testid="camera" />
}

const FILL = {
  position: 'absolute',
  width: '100%',
  height: '100%',
  objectFit: 'cover',
} as const
