import { View } from 'react-native'
import { type TextKey, useText } from '@/i18n/i18n'
import { BottomSheet } from '@/kit/overlays/BottomSheet'
import { Segments } from '@/kit/Segments'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import type { WallChoices } from '@/views/posters/wall/ItemSection'

interface WallSettingsProps {
  visible: boolean
  close: () => void
  choices: WallChoices
  onChange: (choices: WallChoices) => void
}

const SIZES = { share_size_small: 5, share_size_middle: 4, share_size_big: 3 } as const
const THEMES = ['light', 'dark'] as const
const ORIENTATIONS = ['normal', 'horizontal', 'vertical'] as const

/** How a wall of covers looks. Each choice counts at once; the sheet stays. */
export function WallSettings({ visible, close, choices, onChange }: WallSettingsProps) {
  const t = useText()
  return (
    <BottomSheet visible={visible} close={close} title={t('setting')} testID="wall-settings">
      <SettingRow
        title="share_theme"
        segments={THEMES.map((value) => ({ value, label: t(`share_theme_${value}`) }))}
        value={choices.shareTheme}
        onChange={(shareTheme) => onChange({ ...choices, shareTheme })}
      />
      <SettingRow
        title="share_size"
        segments={Object.entries(SIZES).map(([key, value]) => ({
          value,
          label: t(key as TextKey),
        }))}
        value={choices.itemNum}
        onChange={(itemNum) => onChange({ ...choices, itemNum })}
      />
      <SettingRow
        title="share_orientation"
        segments={ORIENTATIONS.map((value) => ({ value, label: t(`share_orientation_${value}`) }))}
        value={choices.orientation}
        onChange={(orientation) => onChange({ ...choices, orientation })}
      />
    </BottomSheet>
  )
}

interface SettingRowProps<T> {
  title: TextKey
  segments: readonly { value: T; label: string }[]
  value: T
  onChange: (value: T) => void
}

export function SettingRow<T extends string | number>({ title, ...choice }: SettingRowProps<T>) {
  const styles = useStyles()
  const t = useText()
  return (
    <View style={styles.row}>
      <Text style={styles.title}>{t(title)}</Text>
      <Segments {...choice} accessibilityLabel={t(title)} testID={title} />
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  row: { gap: 8, paddingTop: 12, paddingHorizontal: 16 },
  title: { ...fonts.subtitle, color: colors.quietText },
}))
