/*
 * Shows three rows of choices for a wall of covers: theme, size and orientation. The parent owns
 * the choices and gets a whole new object for each change.
 */
import { useText } from '@/i18n/i18n'
import { BottomSheet } from '@/kit/overlays/BottomSheet'
import type { WallChoices } from '@/views/posters/wall/ItemSection'
import { SettingRow } from './SettingRow'

interface WallSettingsProps {
  visible: boolean
  close: () => void
  choices: WallChoices
  onChange: (choices: WallChoices) => void
}

/**
 * The number becomes itemNum, so the order runs backwards: 'small' stands for 5 and 'big' for 3.
 */
const SIZES = [
  ['small', 5],
  ['middle', 4],
  ['big', 3],
] as const
/**
 * Each value also ends a text key, as in share_theme_dark, so a new value needs a text as well.
 */
const THEMES = ['light', 'dark'] as const
const ORIENTATIONS = ['normal', 'horizontal', 'vertical'] as const

/** How a wall of covers looks. Each choice counts at once; the sheet stays. */
export function WallSettings({ visible, close, choices, onChange }: WallSettingsProps) {
  // The spread carries the other two choices along; without it, changing one would drop them.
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
        segments={SIZES.map(([size, value]) => ({ value, label: t(`share_size_${size}`) }))}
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
