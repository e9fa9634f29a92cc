import { CameraView as NativeCamera } from 'expo-camera'
import { StyleSheet } from 'react-native'
import type { CodeKind, SeenCode } from '@/platform/seen-code'

export interface CameraViewProps {
  /** What to look for. */
  kinds: readonly CodeKind[]
  /** Told again and again while a code stays in view. */
  onCode: (code: SeenCode) => void
  /** Another program may have the camera. */
  onFailure: (error: unknown) => void
}

/**
 * The back camera, over the whole of its parent. It wants the permission first, and holds the camera
 * for as long as it is there: draw it only on the screen in front.
 */
export function CameraView({ kinds, onCode, onFailure }: CameraViewProps) {
  return (
    <NativeCamera
      style={StyleSheet.absoluteFill}
      facing="back"
      barcodeScannerSettings={{ barcodeTypes: [...kinds] }}
      onBarcodeScanned={({ data, type }) => onCode({ text: data, format: type })}
      onMountError={onFailure}
    />
  )
}
