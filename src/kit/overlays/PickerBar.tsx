import { Children, type ReactNode } from 'react'
import { type TextProps, View } from 'react-native'
import { Press, type PressProps } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { useAppSize } from '@/theme/useAppSize'

interface PickerBarProps {
  /** Three children stand at the left, in the middle and at the right. */
  centered?: boolean
  children: ReactNode
}

/** The row of actions at the top of a sheet. */
export function PickerBar({ centered = false, children }: PickerBarProps) {
  const styles = useStyles()
  const { width } = useAppSize()
  // Where there is little room, the title gives way to the actions.
  const side = width < NARROW && styles.whole
  const slots = [[styles.left, side], styles.middle, [styles.right, side]]
  return (
    <View style={styles.bar}>
      {centered
        ? Children.map(children, (child, index) => <View style={slots[index]}>{child}</View>)
        : children}
    </View>
  )
}

/** Says what a sheet is about. */
export function SheetTitle(props: TextProps) {
  const styles = useStyles()
  return <Text numberOfLines={1} accessibilityRole="header" {...props} style={styles.title} />
}

interface PickerActionProps extends Omit<PressProps, 'children'> {
  /** The bold one that finishes. */
  primary?: boolean
  /** The muted one that leaves. */
  secondary?: boolean
  children: ReactNode
}

/** A text button of a sheet's top row. */
export function PickerAction({ primary, secondary, style, children, ...props }: PickerActionProps) {
  const styles = useStyles()
  return (
    <Press {...props} style={[styles.action, style]}>
      <Text
        style={[styles.text, primary && styles.primary, secondary && styles.secondary]}
        numberOfLines={1}
      >
        {children}
      </Text>
    </Press>
  )
}

const NARROW = 360

const useStyles = createStyles(({ colors, fonts }) => ({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: 48,
    paddingHorizontal: 8,
  },
  left: { flex: 1, minWidth: '20%', alignItems: 'flex-start' },
  middle: { flexShrink: 1, alignItems: 'center' },
  right: { flex: 1, minWidth: '20%', alignItems: 'flex-end' },
  whole: { flexShrink: 0, flexBasis: 'auto' },
  title: { ...fonts.title, fontWeight: '600', textAlign: 'center' },
  action: { minHeight: 44, paddingHorizontal: 8, justifyContent: 'center' },
  text: { ...fonts.title, color: colors.brandText },
  primary: { fontWeight: '600' },
  secondary: { color: colors.quietText },
}))
