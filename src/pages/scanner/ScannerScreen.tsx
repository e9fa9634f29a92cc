import { useFocusEffect, useNavigation } from '@react-navigation/native'
import type { NativeStackNavigationProp } from '@react-navigation/native-stack'
import { useCallback, useRef, useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { askToSignIn } from '@/kit/ask-to-sign-in'
import { CommonHeader } from '@/kit/CommonHeader'
import { type QRScannerHandle, QRScannerView } from '@/kit/camera/QRScannerView'
import { ScanGate } from '@/kit/camera/scan-gate'
import { IconButton } from '@/kit/IconButton'
import { isExplained, SelectPictureWithPermission } from '@/kit/select-picture'
import { useAlone } from '@/kit/useAlone'
import { useParams } from '@/kit/useParams'
import { findCodes } from '@/platform/camera'
import { device } from '@/platform/device'
import { tapLightly } from '@/platform/haptics'
import type { PickedImage } from '@/platform/picked-image'
import type { CodeKind, SeenCode } from '@/platform/seen-code'
import { scanTicketAtom } from '@/state/hand-over'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { createStyles } from '@/theme/styles'
import type { RootParams } from '@/types/routes'
import { handBack } from '@/utils/navigation'
import { sleep } from '@/utils/timing'
import { showMsg, whileLoading } from '@/utils/toast'
import { inOrder } from './code-order'
import { type PageText, readPage, readTicket } from './read-photo'
import { recognize } from './recognize'
import { ScannerControls } from './ScannerControls'
import { ScannerTabs, type ScanTab } from './ScannerTabs'
import { WordPicker } from './WordPicker'
import { WxReadFeedView } from './WxReadFeedView'

const CODES: readonly CodeKind[] =
  device.os === 'android'
    ? ['ean13', 'qr', 'ean8', 'upc_e', 'upc_a']
    : ['ean13', 'qr', 'ean8', 'upc_e']
const NONE: readonly CodeKind[] = []

/** The caller wants the text of a page rather than what a code leads to. */
const MANUAL = 1

const PHOTO_QUALITY = 0.75

/** iOS shows nothing new before its picker has gone. */
const IOS_PICKER_DISMISS_DELAY_MS = 380
const waitForImagePickerDismiss = async (): Promise<void> => {
  if (device.os === 'ios') await sleep(IOS_PICKER_DISMISS_DELAY_MS)
}

/** Uploads and long pages take their time; each request has its own limit. */
const LONGEST_MS = 600_000

/** Reads codes, printed pages and cinema tickets, by the camera or from pictures. */
export function ScannerScreen() {
  const styles = useStyles()
  const t = useText()
  const navigation = useNavigation<NativeStackNavigationProp<RootParams, 'Scanner'>>()
  const { mode = 0, from = 'Main' } = useParams('Scanner') ?? {}
  const camera = useRef<QRScannerHandle>(null)
  const [gate] = useState(() => new ScanGate())
  const [tab, setTab] = useState<ScanTab>('code')
  const [photo, setPhoto] = useState<PickedImage | null>(null)
  const [text, setText] = useState<PageText | null>(null)
  const { busy, alone } = useAlone()
  const scansCodes = tab === 'code' && mode !== MANUAL
  const looks = scansCodes && !busy

  // Whoever has left the screen or the tab meanwhile does not want to be told or led anywhere.
  const visit = useRef(new AbortController())
  useFocusEffect(
    useCallback(() => {
      visit.current = new AbortController()
      return () => visit.current.abort()
    }, []),
  )
  useFocusEffect(
    useCallback(() => {
      if (looks) gate.wake(Date.now())
    }, [gate, looks]),
  )

  const giveUp = () => {
    visit.current.abort()
    visit.current = new AbortController()
  }
  const reset = () => {
    setPhoto(null)
    setText(null)
  }
  const scan = ({ text: code, format: type }: SeenCode) => {
    tapLightly()
    return recognize({
      code,
      type,
      visit: visit.current.signal,
      onBack: giveUp,
      callback: () => gate.leave(),
    })
  }
  const takeSeen = (codes: SeenCode[]) => {
    // A last frame can come when nothing is looked for any more.
    if (!looks) return
    const [first, ...others] = inOrder(codes)
    const beside = others.map((code) => code.text)
    if (first && gate.enter(first.text, Date.now(), beside)) void scan(first)
  }

  const takePhoto = () =>
    alone(async () => {
      const { signal } = visit.current
      try {
        const taken = await camera.current?.takePictureAsync({ quality: PHOTO_QUALITY })
        if (taken && !signal.aborted) setPhoto(taken)
      } catch (error) {
        console.warn('[Scanner photo]:', error)
        if (!signal.aborted) showMsg(t('scan_picture_failed'))
      }
    })

  const scanPicture = async (picture: PickedImage) => {
    const { signal } = visit.current
    const [codes] = await Promise.all([findCodes(picture.path, CODES), waitForImagePickerDismiss()])
    if (signal.aborted) return
    const [first] = inOrder(codes)
    if (!first) return showMsg(t('scan_no_code'))
    gate.forget(first.text)
    if (gate.enter(first.text, Date.now())) await scan(first)
  }
  const choosePicture = () =>
    alone(async () => {
      const { signal } = visit.current
      try {
        const picture = await SelectPictureWithPermission({
          mediaType: 'photo',
          compressImageQuality: scansCodes ? 1 : 0.5,
        })
        if (signal.aborted) return
        if (scansCodes) return await scanPicture(picture)
        setText(null)
        setPhoto(picture)
      } catch (error) {
        if (isExplained(error)) return
        console.warn('[Scanner handleSelectImage ERROR]:', error)
        await waitForImagePickerDismiss()
        if (!signal.aborted) showMsg(t('scan_picture_failed'))
      }
    })

  /** Runs one recognition, which ends when the user goes back or leaves the screen. */
  const recognizePhoto = <T,>(
    indicator: string,
    read: (signal: AbortSignal) => Promise<T>,
    take: (found: T) => void,
  ) =>
    alone(async () => {
      if (!store.get(userInfoAtom).uid) return askToSignIn()
      const { signal } = visit.current
      const left = new Promise((resolve) => signal.addEventListener('abort', resolve))
      const reading = async () => {
        try {
          const found = await read(signal)
          if (!signal.aborted) take(found)
        } catch (error) {
          if (signal.aborted) return
          console.warn('[Scanner photo]:', error)
          showMsg(t('scan_recognition_failed'))
        }
      }
      await whileLoading(() => Promise.race([reading(), left]), {
        text: indicator,
        longest: LONGEST_MS,
        onBack: giveUp,
      })
    })

  const confirmPage = (page: PickedImage) =>
    recognizePhoto(
      '',
      (signal) => readPage(page, signal),
      (found) => {
        setText(found)
        if (!found) showMsg(t('scan_no_text'))
      },
    )
  const handleTicketConfirm = (ticket: PickedImage) =>
    recognizePhoto(
      t('ticket_recognizing'),
      (signal) => readTicket(store.get(userInfoAtom).uid, ticket, signal),
      ({ prefillData, ossUrl }) => {
        // Also without a single word of it: the photo lies nowhere else.
        store.set(scanTicketAtom, { prefillData: prefillData ?? {}, ossUrl })
        if (prefillData) {
          navigation.replace('Search', { initialQuery: prefillData.filmName ?? '' })
        } else {
          showMsg(t('scan_ticket_by_hand'))
          navigation.replace('TicketEdit', {})
        }
      },
    )

  const controls = (usable: boolean) =>
    tab === 'code' && text ? (
      <WordPicker
        page={text}
        onBack={reset}
        onPick={(txt) => handBack(from, { scanData: { txt } })}
      />
    ) : (
      <ScannerControls
        tab={tab}
        photo={photo}
        onCapture={usable && !scansCodes ? takePhoto : undefined}
        onCancel={reset}
        onConfirm={tab === 'ticket' ? handleTicketConfirm : confirmPage}
      />
    )

  return (
    <View style={styles.page} testID="scanner">
      <CommonHeader
        theme="dark"
        title={t('func_scan')}
        rightComponent={
          <IconButton
            name="image-outline"
            size={26}
            color="#fff"
            onPress={choosePicture}
            accessibilityLabel={t('scan_choose_picture')}
            testID="scanner-picture"
          />
        }
      />
      <QRScannerView
        ref={camera}
        kinds={looks ? CODES : NONE}
        onScanResultReceived={takeSeen}
        renderHintView={controls}
        hideScanner
        showScanBar={false}
      />
      {!photo && (
        <ScannerTabs
          tab={tab}
          onTab={(next) => {
            giveUp()
            setTab(next)
            reset()
          }}
        />
      )}
      <WxReadFeedView />
    </View>
  )
}

const useStyles = createStyles(() => ({
  // Dark in both themes, like the picture that comes in its place.
  page: { flex: 1, backgroundColor: '#000' },
}))
