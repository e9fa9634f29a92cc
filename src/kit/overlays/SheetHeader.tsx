/*
 * Builds the title row of a sheet from a round close button, the title and an optional last
 * element, laid out by PickerBar in its centred form. The icon button can also be used alone for
 * other actions in such a row.
 */
import type { ReactNode } from 'react'
import { useText } from '@/i18n/i18n'
import { Icon, type IconName } from '@/kit/icons/Icon'
import { Press, type PressProps } from '@/kit/Press'
import { createStyles } from '@/theme/styles'
import { PickerBar, SheetTitle } from './PickerBar'

interface SheetIconButtonProps extends Omit<PressProps, 'children'> {
  name: IconName
  /**
   * Required here, since the button shows only an icon and has no text that a screen reader could
   * read.
   */
  accessibilityLabel: string
}

/** A round icon button of a sheet's top row. */
export function SheetIconButton({ name, style, ...props }: SheetIconButtonProps) {
  const styles = useStyles()
  // 32 of width and 6 of `hitSlop` on each side make 44 to touch. The props come after it, so a
  // caller can set another value.
  return (
    <Press hitSlop={6} {...props} style={[styles.button, style]}>
      <Icon name={name} size={18} />
    </Press>
  )
}

interface SheetHeaderProps {
  title: string
  close: () => void
  /** Stands at the end of the row. */
  trailing?: ReactNode
}

/** The title row of a sheet. */
export function SheetHeader({ title, close, trailing }: SheetHeaderProps) {
  const t = useText()
  // PickerBar gives out its slots by position. A missing `trailing` still counts as a child in
  // `Children.map`, so its slot is drawn empty and the title stays in the middle.
  return (
    <PickerBar centered>
      <SheetIconButton
        name="close"
        onPress={close}
        accessibilityLabel={t('entry_close')}
        testID="sheet-close"
      />
      <SheetTitle testID="sheet-title">{title}</SheetTitle>
      {trailing}
    </PickerBar>
  )
}

const useStyles = createStyles(({ colors }) => ({
  button: {
    width: 32,
    height: 32,
    marginHorizontal: 8,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.entryInner,
  },
}))
