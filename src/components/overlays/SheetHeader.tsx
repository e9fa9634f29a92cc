/*
 * Builds the top row of a sheet: a round close button, the title in one line and whatever the
 * owner wants at the end. The round button is exported too, so other controls can share its look.
 * Closing is left wholly to the `close` callback.
 */
import type { ReactNode } from 'react'
import type { IconName } from '@/components/icons/Icon'
import { Icon } from '@/components/icons/Icon'
import { Press, type PressProps } from '@/components/Press'
import { Text } from '@/components/Text'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { points } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { PickerBar } from './PickerBar'

const CLOSE: Words = { en: 'Close', zh_cn: '关闭', zh_tw: '關閉' }

/**
 * `children` is left out because the icon is the button's whole content.
 */
interface SheetIconButtonProps extends Omit<PressProps, 'children'> {
  name: IconName
  /**
   * Required here, since an icon alone gives a screen reader no words.
   */
  accessibilityLabel: string
}

/** A round icon button of a sheet's top row. */
export function SheetIconButton({ name, style, ...props }: SheetIconButtonProps) {
  const styles = useStyles()
  // `hitSlop` stands before the spread, so a caller can change it. `style` is taken out of the
  // props and appended, so it adds to the round shape instead of replacing it.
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
  const styles = useStyles()
  const say = useOwnWords()
  return (
    <PickerBar centered>
      <SheetIconButton
        name="close"
        onPress={close}
        accessibilityLabel={say(CLOSE)}
        testID="sheet-close"
      />
      <Text style={styles.title} numberOfLines={1} accessibilityRole="header" testID="sheet-title">
        {title}
      </Text>
      {trailing}
    </PickerBar>
  )
}

/**
 * The radius is half the side, 16 of 32, which turns the square into a circle.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  button: {
    width: points(32),
    height: points(32),
    marginHorizontal: points(8),
    borderRadius: points(16),
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.entryInner,
  },
  title: { ...fonts.title, fontWeight: '600' },
}))
