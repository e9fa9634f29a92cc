import { useIsFocused } from '@react-navigation/native'
import {
  type ReactNode,
  type Ref,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react'
import { StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Spinner } from '@/kit/Spinner'
import { ensureCameraPermission } from '@/kit/select-picture'
import { Text } from '@/kit/Text'
import { device } from '@/platform/device'
import { encodePhoto } from '@/platform/photos'
import type { PickedImage } from '@/platform/picked-image'
import { createStyles } from '@/theme/styles'
import { type CameraHandle, CameraView, type CameraViewProps } from './CameraView'
import { QRScannerRectView, type ScanFrameProps } from './QRScannerRectView'
import { useCameraPermission } from './useCameraPermission'

const PHOTO_QUALITY = 0.6

export interface QRScannerHandle {
  /** A photo of what the camera sees, at a quality of 0 to 1; null while it is not ready. */
  takePictureAsync(options: { quality: number }): Promise<PickedImage | null>
}

interface Props
  extends Pick<CameraViewProps, 'kinds'>,
    Pick<ScanFrameProps, 'showScanBar' | 'hideScanner'> {
  ref?: Ref<QRScannerHandle>
  /** The place of the scan frame, in layout units. */
  rect?: { top?: number; width?: number; height?: number }
  /** Told of all codes in view, again and again while they stay there. */
  onScanResultReceived: CameraViewProps['onCodes']
  /** Draws the owner's controls over the camera, whether or not that can be used. */
  renderHintView: (usable: boolean) => ReactNode
}

/** The camera with its permission, and its owner's controls on top. It is off on a covered screen. */
export function QRScannerView({
  ref,
  kinds,
  rect = {},
  onScanResultReceived,
  renderHintView,
  showScanBar,
  hideScanner,
}: Props) {
  const styles = useStyles()
  const t = useText()
  const onTop = useIsFocused()
  const camera = useRef<CameraHandle>(null)
  const { permission, ask, request } = useCameraPermission()
  const [failed, setFailed] = useState(false)
  const [busy, setBusy] = useState(false)

  const requestOnce = useEffectEvent(() => void ensureCameraPermission(request))
  const canAsk = permission === 'ask'
  const asked = useRef(false)
  useEffect(() => {
    if (!canAsk || asked.current) return
    asked.current = true
    requestOnce()
  }, [canAsk])

  useImperativeHandle(ref, () => ({
    async takePictureAsync({ quality }) {
      setBusy(true)
      try {
        const photo = await camera.current?.takePicture(quality)
        return photo ? await encodePhoto(photo, { quality: PHOTO_QUALITY }) : null
      } finally {
        setBusy(false)
      }
    },
  }))

  const obstacle = () => {
    if (permission === 'missing') return { text: t('scan_no_camera') }
    if (permission !== 'granted') {
      // Android's users are told first what the camera is for.
      const run = device.os === 'android' ? () => void ensureCameraPermission(request) : ask
      return { text: t('scan_permission_required'), title: t('scan_permission_grant'), run }
    }
    if (!failed) return null
    return { text: t('qr_scan_camera_failed'), title: t('try_again'), run: () => setFailed(false) }
  }

  const problem = permission && obstacle()
  const usable = permission !== null && problem === null
  return (
    <View style={styles.view}>
      {usable && onTop && (
        <CameraView
          ref={camera}
          kinds={kinds}
          onCodes={onScanResultReceived}
          onFailure={() => setFailed(true)}
        />
      )}
      {problem && (
        <View style={styles.problem} testID="camera-problem">
          <Text style={styles.text}>{problem.text}</Text>
          {problem.run && (
            <Button title={problem.title} onPress={problem.run} testID="camera-problem-action" />
          )}
        </View>
      )}
      <View style={StyleSheet.absoluteFill} pointerEvents="box-none">
        {busy ? (
          <View style={styles.veil}>
            <Spinner size="large" color="#fff" />
          </View>
        ) : (
          usable && (
            <QRScannerRectView
              topHeight={rect.top}
              width={rect.width}
              height={rect.height}
              showScanBar={showScanBar}
              hideScanner={hideScanner}
            />
          )
        )}
        {renderHintView(usable)}
      </View>
    </View>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  view: { flex: 1, overflow: 'hidden', backgroundColor: '#000' },
  problem: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 20,
    paddingHorizontal: 32,
  },
  text: { ...fonts.title, color: '#eee', textAlign: 'center' },
  veil: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.7)',
  },
}))
