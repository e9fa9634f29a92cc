import type { ReactNode } from 'react'
import { Dialog, type DialogProps, useCloseDialog } from './Dialog'
import { SheetHeader } from './SheetHeader'

type Passed = 'containerStyle' | 'useKeyboardAvoiding' | 'accessibilityLabel' | 'testID'

interface BottomSheetProps extends Pick<DialogProps, Passed> {
  visible: boolean
  /** Called once the sheet has closed, whatever closed it; callers clear `visible` here. */
  close: () => void
  /** Adds a title row with a close button. */
  title?: string
  /** Stands at the end of the title row. */
  trailing?: ReactNode
  children?: ReactNode
}

/** A sheet of full width that rises from the bottom edge. */
export function BottomSheet({ close, title, trailing, children, ...dialog }: BottomSheetProps) {
  return (
    <Dialog accessibilityLabel={title} {...dialog} bottom onDismiss={close}>
      {title !== undefined && <TitleRow title={title} trailing={trailing} />}
      {children}
    </Dialog>
  )
}

function TitleRow(props: { title: string; trailing: ReactNode }) {
  return <SheetHeader {...props} close={useCloseDialog()} />
}
