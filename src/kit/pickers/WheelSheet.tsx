import { type Dispatch, type ReactNode, type SetStateAction, useState } from 'react'
import { View } from 'react-native'
import { AnswerBar } from '@/kit/overlays/AnswerBar'
import { BottomSheet } from '@/kit/overlays/BottomSheet'
import { useCloseDialog } from '@/kit/overlays/Dialog'
import { createStyles } from '@/theme/styles'

interface ContentProps<T> {
  /** What the wheels show at first. */
  start: T
  /** Told at once, while the sheet closes. */
  onConfirm: (chosen: T) => void
  /** Stands between "cancel" and "confirm". */
  middle?: ReactNode
  testID: string
  /** The wheels side by side. */
  children: (chosen: T, change: Dispatch<SetStateAction<T>>) => ReactNode
}

interface Props<T> extends ContentProps<T> {
  visible: boolean
  /** Called once the sheet has closed, whatever closed it; callers clear `visible` here. */
  close: () => void
  /** What a screen reader calls it. */
  accessibilityLabel: string
}

/** A sheet of wheels, whose choice counts once it is confirmed. */
export function WheelSheet<T>({ visible, close, accessibilityLabel, ...content }: Props<T>) {
  return (
    <BottomSheet
      visible={visible}
      close={close}
      accessibilityLabel={accessibilityLabel}
      testID={content.testID}
    >
      <Content {...content} />
    </BottomSheet>
  )
}

function Content<T>({ start, onConfirm, middle, testID, children }: ContentProps<T>) {
  const styles = useStyles()
  const close = useCloseDialog()
  const [chosen, setChosen] = useState(start)
  const confirm = () => {
    close()
    onConfirm(chosen)
  }
  return (
    <>
      <AnswerBar cancel={close} confirm={confirm} middle={middle} testID={testID} />
      <View style={styles.wheels}>{children(chosen, setChosen)}</View>
    </>
  )
}

const useStyles = createStyles(() => ({
  wheels: { flexDirection: 'row', gap: 4, paddingHorizontal: 16 },
}))
