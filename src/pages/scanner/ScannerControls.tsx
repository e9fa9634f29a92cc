import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { ScanBadge } from '@/kit/camera/ScanBadge'
import { Image } from '@/kit/Image'
import { Press } from '@/kit/Press'
import type { PickedImage } from '@/platform/picked-image'
import { createStyles } from '@/theme/styles'
import type { ScanTab } from './ScannerTabs'
import { TwoAnswers } from './TwoAnswers'

interface Props {
  tab: ScanTab
  /** The photo that is to be recognised. */
  photo: PickedImage | null
  /** Absent where nothing can be photographed. */
  onCapture?: () => void
  onCancel: () => void
  onConfirm: (photo: PickedImage) => void
}

/** What lies over the camera: its release, or the photo with a question. */
export function ScannerControls({ tab, photo, onCapture, onCancel, onConfirm }: Props) {
  const styles = useStyles()
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  if (photo) {
    return (
      <View style={[styles.area, styles.covering, { paddingBottom: bottom + 16 }]}>
        <Image
          source={{ uri: photo.path }}
          style={styles.photo}
          resizeMode="contain"
          accessibilityLabel={t('scan_photo')}
          testID="scanner-photo"
        />
        <TwoAnswers
          names={[t('cancel'), t('confirm')]}
          onCancel={onCancel}
          onConfirm={() => onConfirm(photo)}
        />
        {tab === 'code' && <ScanBadge text={t('scan_msg')} testID="scanner-hint" />}
      </View>
    )
  }
  return (
    <View style={styles.area} pointerEvents="box-none">
      {onCapture && (
        <Press
          style={styles.ring}
          onPress={onCapture}
          accessibilityLabel={t('scan_take_photo')}
          testID="scanner-capture"
        >
          <View style={styles.disc} />
        </Press>
      )}
      <ScanBadge text={t(tab === 'code' ? 'scan_msg' : 'ticket_scan_hint')} testID="scanner-hint" />
    </View>
  )
}

const EDGE = 'rgba(0,0,0,0.45)'

const useStyles = createStyles(() => ({
  area: { flex: 1, alignItems: 'center', justifyContent: 'flex-end', gap: 16, paddingBottom: 16 },
  covering: { backgroundColor: '#000' },
  photo: { flex: 1, alignSelf: 'stretch', backgroundColor: 'transparent' },
  ring: {
    width: 100,
    height: 100,
    borderRadius: 50,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,0.2)',
    // The dark edges show it over white paper.
    borderWidth: 1,
    borderColor: EDGE,
  },
  disc: {
    width: 70,
    height: 70,
    borderRadius: 35,
    borderWidth: 2,
    borderColor: EDGE,
    backgroundColor: 'rgba(255,255,255,0.8)',
  },
}))
