/*
 * Puts the colour panel in a bottom sheet whose visibility belongs to the owner. The colour being
 * mixed lives in the panel, and this component reads it through a ref on confirming. A count of
 * the openings goes to the panel as `syncKey`, so that each opening starts afresh from
 * `initialColor`.
 */
import { useRef, useState } from 'react'
import { ScrollView } from 'react-native'
import { AnswerBar } from '@/kit/overlays/AnswerBar'
import { Dialog } from '@/kit/overlays/Dialog'
import { createStyles } from '@/theme/styles'
import { DEFAULT_HEX_COLOR } from '@/utils/colors'
import {
  ColorPickerPanel,
  type ColorPickerPanelHandle,
  type ColorPickerPanelProps,
} from './ColorPickerPanel'

interface ColorPickerDialogProps extends Pick<ColorPickerPanelProps, 'getPreviewColors'> {
  visible: boolean
  title?: string
  initialColor?: string
  /** Also called when the sheet is dismissed. */
  onCancel: () => void
  /** Gets the colour as upper-case #RRGGBB; the caller closes the dialog. */
  onConfirm: (hex: string) => void
}

/** A sheet in which one mixes a colour. */
export function ColorPickerDialog({
  visible,
  title = '自定义颜色',
  initialColor = DEFAULT_HEX_COLOR,
  getPreviewColors,
  onCancel,
  onConfirm,
}: ColorPickerDialogProps) {
  const styles = useStyles()
  const panel = useRef<ColorPickerPanelHandle>(null)
  const [opening, setOpening] = useState({ visible, count: 0 })
  // Set during rendering, so the panel gets the new count together with the opening; the
  // comparison keeps this from looping. Opening takes the count from 0 to 1 and closing leaves it
  // at 1, so the colour does not jump back while the sheet goes away.
  if (opening.visible !== visible) {
    setOpening({ visible, count: opening.count + (visible ? 1 : 0) })
  }

  const confirm = () => {
    // Null when the text is no colour: the panel then shows its message, and the sheet stays open
    // because the owner is not told.
    const hex = panel.current?.validate()
    if (hex) onConfirm(hex)
  }

  return (
    <Dialog
      bottom
      visible={visible}
      onRequestClose={onCancel}
      useKeyboardAvoiding
      accessibilityLabel={title}
      testID="color-picker"
    >
      <AnswerBar title={title} cancel={onCancel} confirm={confirm} testID="picker" />
      <ScrollView
        style={styles.body}
        contentContainerStyle={styles.content}
        bounces={false}
        keyboardShouldPersistTaps="handled"
      >
        <ColorPickerPanel
          ref={panel}
          color={initialColor}
          syncKey={opening.count}
          getPreviewColors={getPreviewColors}
        />
      </ScrollView>
    </Dialog>
  )
}

const useStyles = createStyles(() => ({
  body: { flexGrow: 0, flexShrink: 1 },
  content: { paddingHorizontal: 16, paddingTop: 8 },
}))
