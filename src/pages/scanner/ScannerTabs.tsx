/*
 * Draws a row of tabs from a fixed table, with the current one in white and the other in grey. It
 * keeps no state of its own: a tap only reports its tab through `onTab`, and the highlight moves
 * once the parent passes a new `tab`.
 */
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { type TextKey, useText } from '@/i18n/i18n'
import { Icon, type IconName } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'

export type ScanTab = 'code' | 'ticket'

const TABS: readonly { tab: ScanTab; icon: IconName; title: TextKey }[] = [
  { tab: 'code', icon: 'qrcode-scan', title: 'scan_code' },
  { tab: 'ticket', icon: 'ticket-outline', title: 'scan_ticket' },
]

interface Props {
  tab: ScanTab
  onTab: (tab: ScanTab) => void
}

/**
 * The prop is renamed to `current` because the loop below binds its own `tab`, which would hide
 * it.
 */
export function ScannerTabs({ tab: current, onTab }: Props) {
  const styles = useStyles()
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  // The inset counts only where it exceeds the scaled 16. If `scale` left numbers as they are, an
  // inset of 34 would give 46 and an inset of 0 would give 28.
  const paddingBottom = Math.max(bottom, scale(16)) + scale(12)
  return (
    <View style={[styles.bar, { paddingBottom }]} accessibilityRole="tablist">
      {TABS.map(({ tab, icon, title }) => {
        const color = tab === current ? '#fff' : '#888'
        return (
          <Press
            key={tab}
            style={styles.tab}
            onPress={() => onTab(tab)}
            accessibilityRole="tab"
            accessibilityLabel={t(title)}
            aria-selected={tab === current}
            testID={`scanner-tab-${tab}`}
          >
            <Icon name={icon} size={scale(24)} color={color} />
            <Text style={[styles.title, { color }]} numberOfLines={1}>
              {t(title)}
            </Text>
          </Press>
        )
      })}
    </View>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  bar: { flexDirection: 'row', paddingTop: 8, backgroundColor: 'rgba(0,0,0,0.6)' },
  tab: { flex: 1, minHeight: 44, alignItems: 'center', justifyContent: 'center', gap: 4 },
  title: fonts.body,
}))
