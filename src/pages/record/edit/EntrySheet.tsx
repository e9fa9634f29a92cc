import type { ReactNode } from 'react'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Dialog } from '@/kit/overlays/Dialog'
import { SheetHeader } from '@/kit/overlays/SheetHeader'
import { useTheme } from '@/theme/styles'

/** What the form hands to the sheet that is open. */
export interface SheetFrame {
  close: () => void
  visible: boolean
  /** It has closed. */
  onDismiss: () => void
}

interface Props extends SheetFrame {
  title: string
  /** Ends right under its content. */
  compact?: boolean
  /** At the end of the title row. */
  trailing?: ReactNode
  children?: ReactNode
}

/** The frame of every sheet in which a part of a work is edited. */
export function EntrySheet({
  title,
  close,
  visible,
  onDismiss,
  compact = false,
  trailing,
  children,
}: Props) {
  const { colors } = useTheme()
  const { bottom } = useSafeAreaInsets()
  return (
    <Dialog
      bottom
      visible={visible}
      onRequestClose={close}
      onDismiss={onDismiss}
      overlayBackgroundColor={colors.entryOverlay}
      containerStyle={compact && { paddingBottom: bottom }}
      useKeyboardAvoiding
      accessibilityLabel={title}
      testID="entry-sheet"
    >
      <SheetHeader title={title} close={close} trailing={trailing} />
      {children}
    </Dialog>
  )
}
