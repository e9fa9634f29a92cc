import { CameraView as NativeCamera } from 'expo-camera'
import { type Ref, useEffect, useImperativeHandle, useRef } from 'react'
import { StyleSheet } from 'react-native'
import type { Photo } from '@/platform/picked-image'
import type { CodeKind, SeenCode } from '@/platform/seen-code'

export interface CameraHandle {
  /** What the camera sees, at a quality of 0 to 1; null while it is not ready. */
  takePicture(quality: number): Promise<Photo | null>
}

export interface CameraViewProps {
  ref?: Ref<CameraHandle>
  /** What to look for, if anything. */
  kinds: readonly CodeKind[]
  /** Told of all codes in view, again and again while they stay there. */
  onCodes: (codes: SeenCode[]) => void
  /** Another program may have the camera. */
  onFailure: (error: unknown) => void
}

/** Codes that are seen so shortly after one another are in view together. */
const TOGETHER_MS = 250

/**
 * The back camera, over the whole of its parent. It wants the permission first, and holds the camera
 * for as long as it is there: draw it only on the screen in front.
 */
export function CameraView({ ref, kinds, onCodes, onFailure }: CameraViewProps) {
  const camera = useRef<NativeCamera>(null)
  const ready = useRef(false)
  const seen = useRef<SeenCode[]>([])
  const report = useRef(onCodes)
  useEffect(() => {
    report.current = onCodes
  }, [onCodes])

  useImperativeHandle(ref, () => ({
    async takePicture(quality) {
      if (!ready.current) return null
      const photo = await camera.current?.takePictureAsync({ quality })
      return photo ? { path: photo.uri, filename: 'photo.jpg' } : null
    },
  }))

  // The device tells one code at a time.
  const gather = (code: SeenCode) => {
    // Some hold bytes that are no text.
    if (!code.text || !code.format) return
    if (seen.current.length === 0) {
      setTimeout(() => {
        const codes = seen.current
        seen.current = []
        if (camera.current) report.current(codes)
      }, TOGETHER_MS)
    }
    if (!seen.current.some(({ text }) => text === code.text)) seen.current.push(code)
  }

  return (
    <NativeCamera
      ref={camera}
      style={StyleSheet.absoluteFill}
      facing="back"
      barcodeScannerSettings={{ barcodeTypes: [...kinds] }}
      onBarcodeScanned={
        kinds.length > 0 ? ({ data, type }) => gather({ text: data, format: type }) : undefined
      }
      onCameraReady={() => {
        ready.current = true
      }}
      onMountError={onFailure}
    />
  )
}
