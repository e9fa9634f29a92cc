import type { ReactNode } from 'react'
import { useText } from '@/i18n/i18n'
import { PickerAction, PickerBar, SheetTitle } from './PickerBar'

interface AnswerBarProps {
  title?: string
  /** In the place of a title. */
  middle?: ReactNode
  cancel: () => void
  confirm: () => void
  /** False while there is nothing to confirm. */
  ready?: boolean
  /** In the place of "cancel" and "confirm". */
  names?: readonly [cancel: string, confirm: string]
  testID: string
}

/** The top row of a sheet that one leaves with an answer or without. */
export function AnswerBar({
  title,
  middle,
  cancel,
  confirm,
  ready = true,
  names,
  testID,
}: AnswerBarProps) {
  const t = useText()
  const [cancelName, confirmName] = names ?? [t('cancel'), t('confirm')]
  return (
    <PickerBar centered>
      <PickerAction secondary onPress={cancel} testID={`${testID}-cancel`}>
        {cancelName}
      </PickerAction>
      {middle ?? (title && <SheetTitle testID={`${testID}-title`}>{title}</SheetTitle>)}
      <PickerAction primary onPress={confirm} disabled={!ready} testID={`${testID}-confirm`}>
        {confirmName}
      </PickerAction>
    </PickerBar>
  )
}
