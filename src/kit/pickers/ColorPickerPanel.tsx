import { type Ref, useImperativeHandle, useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Gradient } from '@/kit/Gradient'
import { TextField } from '@/kit/TextField'
import { createStyles } from '@/theme/styles'
import { DEFAULT_HEX_COLOR, type Hsv, hexToHsv, hsvToHex, normalizeHexColor } from '@/utils/colors'
import { ColorSlider } from './ColorSlider'

const RAINBOW = [0, 60, 120, 180, 240, 300, 359].map((hue) => hsvToHex(hue, 100, 100))

export interface ColorPickerPanelHandle {
  /** The colour of the text field; null, with a message under the field, when it holds none. */
  validate(): string | null
}

export interface ColorPickerPanelProps {
  color: string
  /** Any change of it makes the panel take over `color` afresh. */
  syncKey?: string | number
  showPreview?: boolean
  /** The gradient that the preview shows for a colour, from corner to corner. */
  getPreviewColors?: (hex: string) => readonly string[]
  onChange?: (hex: string) => void
  ref?: Ref<ColorPickerPanelHandle>
}

interface Edit {
  /** Kept apart from the text, because grey has no hue and black no saturation to come back to. */
  hsv: Hsv
  text: string
  wrong: boolean
}

const hexOf = ({ h, s, v }: Hsv): string => hsvToHex(h, s, v)

function editOf(color: string): Edit {
  const text = normalizeHexColor(color) ?? DEFAULT_HEX_COLOR
  return { hsv: hexToHsv(text) ?? { h: 0, s: 0, v: 0 }, text, wrong: false }
}

/** Edits a colour by hue, saturation and brightness, or by its hex digits. */
export function ColorPickerPanel({
  color,
  syncKey,
  showPreview = true,
  getPreviewColors,
  onChange,
  ref,
}: ColorPickerPanelProps) {
  const styles = useStyles()
  const t = useText()
  const [edit, setEdit] = useState(() => editOf(color))
  const [taken, setTaken] = useState({ color, syncKey })
  const { hsv, text } = edit
  const hex = hexOf(hsv)

  if (taken.color !== color || taken.syncKey !== syncKey) {
    setTaken({ color, syncKey })
    // The owner only hands back what was just edited: the text stays as it is being typed.
    if (taken.syncKey !== syncKey || normalizeHexColor(color) !== hex) setEdit(editOf(color))
  }

  useImperativeHandle(
    ref,
    () => ({
      validate() {
        const valid = normalizeHexColor(text)
        if (!valid) setEdit((current) => ({ ...current, wrong: true }))
        return valid
      },
    }),
    [text],
  )

  const slide = (change: Partial<Hsv>) => {
    const moved = { ...hsv, ...change }
    const next = hexOf(moved)
    setEdit({ hsv: moved, text: next, wrong: false })
    onChange?.(next)
  }
  const type = (typed: string) => {
    const valid = normalizeHexColor(typed)
    setEdit({ hsv: (valid && hexToHsv(valid)) || hsv, text: typed, wrong: false })
    if (valid) onChange?.(valid)
  }

  return (
    <View style={styles.panel}>
      <View style={styles.top}>
        {showPreview && (
          <Gradient
            colors={getPreviewColors?.(hex) ?? [hex, hex]}
            towards="diagonal"
            style={styles.preview}
          />
        )}
        <View style={styles.field}>
          <TextField
            value={text}
            onChangeText={type}
            error={edit.wrong ? t('color_picker_invalid') : ''}
            accessibilityLabel="HEX"
            placeholder={DEFAULT_HEX_COLOR}
            autoCapitalize="characters"
            autoCorrect={false}
            spellCheck={false}
            maxLength={9}
            testID="color-hex"
          />
        </View>
      </View>
      <ColorSlider
        label={t('color_picker_hue')}
        unit="°"
        value={hsv.h}
        max={359}
        onChange={(h) => slide({ h })}
        track={RAINBOW}
        color={hsvToHex(hsv.h, 100, 100)}
        testID="color-hue"
      />
      <ColorSlider
        label={t('color_picker_saturation')}
        unit="%"
        value={hsv.s}
        max={100}
        onChange={(s) => slide({ s })}
        track={[hsvToHex(hsv.h, 0, hsv.v), hsvToHex(hsv.h, 100, hsv.v)]}
        color={hex}
        testID="color-saturation"
      />
      <ColorSlider
        label={t('color_picker_brightness')}
        unit="%"
        value={hsv.v}
        max={100}
        onChange={(v) => slide({ v })}
        track={['#000000', hsvToHex(hsv.h, hsv.s, 100)]}
        color={hex}
        testID="color-brightness"
      />
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  panel: { gap: 8 },
  top: { flexDirection: 'row', gap: 12, marginBottom: 8 },
  preview: {
    width: 48,
    height: 48,
    borderRadius: 14,
    borderWidth: 1,
    borderColor: colors.entryLine,
  },
  field: { flex: 1 },
}))
