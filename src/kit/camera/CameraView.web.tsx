import { useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { photograph, runCamera } from '@/platform/camera-view.web'
import type { SeenCode } from '@/platform/seen-code'
import type { CameraViewProps } from './CameraView'
import { ScanBadge } from './ScanBadge'

export function CameraView({ ref, kinds, onCodes, onFailure }: CameraViewProps) {
  const t = useText()
  const video = useRef<HTMLVideoElement>(null)
  const [lacksReader, setLacksReader] = useState(false)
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
        reportReader: setLacksReader,
        fail: (error) => fail(error),
      })
  }, [])
  return (
    <>
      <video ref={video} muted playsInline style={FILL} data-testid="camera" />
      {lacksReader && kinds.length > 0 && (
        <View style={styles.notice} pointerEvents="none">
          <ScanBadge busy text={t('scan_no_reader')} testID="camera-no-reader" />
        </View>
      )}
    </>
  )
}

const FILL = {
  position: 'absolute',
  width: '100%',
  height: '100%',
  objectFit: 'cover',
} as const

const styles = StyleSheet.create({
  notice: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 32,
  },
})
