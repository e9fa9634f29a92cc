/*
 * Finds a sign-in ticket in the camera's view or in a chosen photo, reports it to the server and
 * goes on to the confirmation. Both sources end in `handleScan`, where one `ScanGate` decides
 * whether a ticket may be asked for now. The gate closes when it lets a ticket in and has to be
 * opened again by `leave` on each path that keeps this screen, or no further code would be
 * accepted. When the camera cannot be used, a card with the reason takes the place of the frame.
 */
import { useIsFocused, useNavigation } from '@react-navigation/native'
import type { NativeStackNavigationProp } from '@react-navigation/native-stack'
import { useState } from 'react'
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { CommonStatusBar } from '@/kit/CommonStatusBar'
import { CameraCard } from '@/kit/camera/CameraCard'
import { CameraView } from '@/kit/camera/CameraView'
import { ScanButton } from '@/kit/camera/ScanBadge'
import { ScanFrame } from '@/kit/camera/ScanFrame'
import { readTicket, ScanGate } from '@/kit/camera/scan-gate'
import { useCameraPermission } from '@/kit/camera/useCameraPermission'
import { useScreenTitle } from '@/kit/useScreenTitle'
import { findCodes, needsPictures } from '@/platform/camera'
import { pickPhotos } from '@/platform/photos'
import type { CodeKind, SeenCode } from '@/platform/seen-code'
import { scanQrTicket } from '@/services/qr-sign-in'
import { createStyles } from '@/theme/styles'
import type { RootParams } from '@/types/routes'
import { goBack } from '@/utils/navigation'
import { Alert } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import { getErrorMessage } from './scan-failure'

const KINDS: readonly CodeKind[] = ['qr']

/**
 * Codes that are no tickets are passed over: a web address beside a ticket still yields the
 * ticket, and a picture without one yields null.
 */
const ticketIn = (codes: readonly SeenCode[]): string | null =>
  codes.map(({ text }) => readTicket(text)).find((ticket) => ticket !== null) ?? null

/** Reads the sign-in code that another device shows. */
export function QrScanScreen() {
  const styles = useStyles()
  const t = useText()
  useScreenTitle(t('func_scan'))
  const insets = useSafeAreaInsets()
  const navigation = useNavigation<NativeStackNavigationProp<RootParams, 'QrScan'>>()
  // This value renders the screen anew when the focus changes, which takes the camera away while
  // another screen is on top. `handleScan` asks `navigation.isFocused()` instead, because after
  // its await the value of an old render could be out of date.
  const onTop = useIsFocused()
  const { permission, ask } = useCameraPermission()
  // The gate remembers sightings from one camera report to the next, so one instance must last as
  // long as the screen. The initializer makes it once.
  const [gate] = useState(() => new ScanGate())
  const [busy, setBusy] = useState(false)
  const [failed, setFailed] = useState(false)

  const handleScan = async (seen: string | null) => {
    // The camera can report the same code again and again; `enter` answers null for those repeats
    // and while a request is under way, and the call ends here.
    const ticket = seen && gate.enter(seen, Date.now())
    if (!ticket) return
    setBusy(true)
    try {
      const { client_ip, client_ua, expires_in } = await scanQrTicket(ticket)
      // Whoever has left meanwhile does not want to be led anywhere.
      if (navigation.isFocused()) {
        // Replacing takes the scanner off the stack, so going back from the confirmation does not
        // land on the camera again. The gate may stay closed, as it goes with the screen.
        navigation.replace('QrConfirm', {
          ticket,
          clientIp: client_ip,
          clientUa: client_ua,
          expiresIn: expires_in,
        })
      } else gate.leave()
    } catch (error) {
      if (navigation.isFocused()) {
        Alert.show({
          title: t('qrlogin.scan.fail'),
          message: getErrorMessage(error),
          buttons: [{ text: t('confirm'), style: 'primary' }],
          // Until the alert is closed the gate stays shut, so a code still in view is not sent
          // again behind it.
          onClose: () => gate.leave(),
        })
      } else gate.leave()
    }
    setBusy(false)
  }

  const choosePicture = async () => {
    // With nothing chosen the list is empty, `photo` is undefined and nothing happens.
    const [photo] = await pickPhotos(1)
    if (!photo) return
    setBusy(true)
    try {
      const ticket = ticketIn(await findCodes(photo.path, KINDS))
      if (ticket) {
        // The camera may have seen this very ticket a moment ago, and the gate would then hold it
        // back. Choosing a picture is a deliberate act, so that memory is dropped first.
        gate.forget(ticket)
        // A failed request is told inside `handleScan`; the catch below is for a picture that
        // could not be read.
        await handleScan(ticket)
      } else showMsg(t('qr_scan_no_code'))
    } catch (error) {
      console.warn('[QR picture]:', error)
      showMsg(t('qrlogin.scan.retry'))
    }
    setBusy(false)
  }

  // Called only when the camera is not usable. After the two checks of the permission, a failed
  // camera is the one case left, and its retry clears `failed`, which mounts a new camera view.
  const card = () => {
    if (permission === 'missing') return <CameraCard text={t('qr_scan_no_camera')} />
    if (permission !== 'granted') {
      return (
        <CameraCard
          text={t('qrlogin.scan.permission.required')}
          action={{ title: t('qrlogin.scan.permission.grant'), run: ask }}
        />
      )
    }
    const retry = { title: t('try_again'), run: () => setFailed(false) }
    return <CameraCard text={t('qr_scan_camera_failed')} action={retry} />
  }

  const usable = permission === 'granted' && !failed
  return (
    <View style={styles.page} testID="qr-scan">
      {onTop && <CommonStatusBar content="light" />}
      {onTop && usable && (
        <CameraView
          kinds={KINDS}
          onCodes={(codes) => handleScan(ticketIn(codes))}
          onFailure={() => setFailed(true)}
        />
      )}
      <View
        style={[
          styles.controls,
          {
            paddingTop: insets.top + 16,
            paddingBottom: insets.bottom + 16,
            paddingLeft: insets.left + 16,
            paddingRight: insets.right + 16,
          },
        ]}
      >
        {usable ? <ScanFrame busy={busy} /> : card()}
        <View style={styles.foot}>
          {needsPictures && (
            <ScanButton
              icon="image-outline"
              title={t('qr_scan_choose_picture')}
              busy={busy}
              onPress={choosePicture}
              testID="qr-scan-picture"
            />
          )}
          <View style={styles.space} />
          <ScanButton icon="close" title={t('cancel')} onPress={goBack} testID="qr-scan-cancel" />
        </View>
      </View>
    </View>
  )
}

const useStyles = createStyles(() => ({
  // Dark in both themes, like the picture that comes in its place.
  page: { flex: 1, backgroundColor: '#000' },
  controls: { flex: 1, alignItems: 'center' },
  foot: { flexDirection: 'row', alignSelf: 'stretch' },
  space: { flex: 1 },
}))
