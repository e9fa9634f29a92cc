import { useIsFocused, useNavigation } from '@react-navigation/native'
import type { NativeStackNavigationProp } from '@react-navigation/native-stack'
import { useState } from 'react'
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { CommonStatusBar } from '@/kit/CommonStatusBar'
import { CameraCard } from '@/kit/camera/CameraCard'
import { CameraView } from '@/kit/camera/CameraView'
import { ScanButton } from '@/kit/camera/ScanBadge'
import { ScanFrame } from '@/kit/camera/ScanFrame'
import { readTicket, ScanGate } from '@/kit/camera/scan-gate'
import { useCameraPermission } from '@/kit/camera/useCameraPermission'
import { useScreenTitle } from '@/kit/useScreenTitle'
import { findCode, needsPictures } from '@/platform/camera'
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

const NO_CAMERA: Words = {
  en: 'No camera was found. You can choose a picture of the code.',
  zh_cn: '没有找到相机，可以选择一张二维码图片',
  zh_tw: '沒有找到相機，可以選擇一張 QR Code 圖片',
}
const CAMERA_FAILED: Words = {
  en: 'The camera could not be started. Another program may be using it.',
  zh_cn: '相机无法启动，可能正被其他程序使用',
  zh_tw: '相機無法啟動，可能正被其他程式使用',
}
const TRY_AGAIN: Words = { en: 'Try again', zh_cn: '重试', zh_tw: '重試' }
const CHOOSE_PICTURE: Words = { en: 'Choose a picture', zh_cn: '选择图片', zh_tw: '選擇圖片' }
const NO_CODE: Words = {
  en: 'There is no sign-in code in this picture',
  zh_cn: '这张图片里没有登录二维码',
  zh_tw: '這張圖片裡沒有登入 QR Code',
}

/** Reads the sign-in code that another device shows. */
export function QrScanScreen() {
  const styles = useStyles()
  const t = useText()
  useScreenTitle(t('func_scan'))
  const say = useOwnWords()
  const insets = useSafeAreaInsets()
  const navigation = useNavigation<NativeStackNavigationProp<RootParams, 'QrScan'>>()
  const onTop = useIsFocused()
  const { permission, ask } = useCameraPermission()
  const [gate] = useState(() => new ScanGate())
  const [busy, setBusy] = useState(false)
  const [failed, setFailed] = useState(false)

  const handleScan = async ({ text }: Pick<SeenCode, 'text'>) => {
    const ticket = gate.enter(text, Date.now())
    if (ticket === null) return
    setBusy(true)
    try {
      const { client_ip, client_ua, expires_in } = await scanQrTicket(ticket)
      // Whoever has left meanwhile does not want to be led anywhere.
      if (navigation.isFocused()) {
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
          onClose: () => gate.leave(),
        })
      } else gate.leave()
    }
    setBusy(false)
  }

  const choosePicture = async () => {
    const [photo] = await pickPhotos(1)
    if (!photo) return
    setBusy(true)
    try {
      const code = await findCode(photo.path, KINDS)
      if (code && readTicket(code.text)) {
        gate.forget()
        await handleScan(code)
      } else showMsg(say(NO_CODE))
    } catch (error) {
      console.warn('[QR picture]:', error)
      showMsg(t('qrlogin.scan.retry'))
    }
    setBusy(false)
  }

  const card = () => {
    if (permission === 'missing') return <CameraCard text={say(NO_CAMERA)} />
    if (permission !== 'granted') {
      return (
        <CameraCard
          text={t('qrlogin.scan.permission.required')}
          action={{ title: t('qrlogin.scan.permission.grant'), run: ask }}
        />
      )
    }
    const retry = { title: say(TRY_AGAIN), run: () => setFailed(false) }
    return <CameraCard text={say(CAMERA_FAILED)} action={retry} />
  }

  const usable = permission === 'granted' && !failed
  return (
    <View style={styles.page} testID="qr-scan">
      {onTop && <CommonStatusBar content="light" />}
      {onTop && usable && (
        <CameraView kinds={KINDS} onCode={handleScan} onFailure={() => setFailed(true)} />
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
              title={say(CHOOSE_PICTURE)}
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
