import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { createStyles } from '@/theme/styles'
import { ScanBadge } from './ScanBadge'

/** Where to hold the code, and whether one is being looked up. */
export function ScanFrame({ busy }: { busy: boolean }) {
  const styles = useStyles()
  const t = useText()
  return (
    <>
      <ScanBadge text={t('scan_code')} testID="qr-scan-title" />
      <View style={styles.middle}>
        <View style={styles.shade}>
          <View style={styles.frame} />
        </View>
        <ScanBadge text={t('qrlogin.scan.aim')} testID="qr-scan-aim" />
        {/* Its room is kept, or the frame would jump. */}
        <View style={!busy && styles.hidden}>
          <ScanBadge busy text={t('ticket_recognizing')} testID="qr-scan-busy" />
        </View>
      </View>
    </>
  )
}

const useStyles = createStyles(() => ({
  middle: { flex: 1, paddingTop: 12, alignItems: 'center', justifyContent: 'center', gap: 16 },
  // The dark edge shows the white one on a bright page.
  shade: {
    height: 254,
    aspectRatio: 1,
    flexShrink: 1,
    borderRadius: 26,
    borderWidth: 2,
    borderColor: 'rgba(0,0,0,0.45)',
  },
  frame: { flex: 1, borderRadius: 24, borderWidth: 3, borderColor: '#fff' },
  hidden: { opacity: 0 },
}))
