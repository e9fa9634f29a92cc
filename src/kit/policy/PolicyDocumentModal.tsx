/*
 * Puts a legal document and a confirm button into a dialog whose visibility the caller holds.
 * `Content` keeps the document on show in its own state, so with `switchable` on, the links change
 * the page without telling the caller.
 */
import { useState } from 'react'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Dialog, useCloseDialog } from '@/kit/overlays/Dialog'
import { DOCUMENT_TITLES, DOCUMENT_TYPE, type DocumentType } from './PolicyDocument'
import { PolicyLinks } from './PolicyLinks'
import { PolicyPage } from './PolicyPage'
import { usePolicyDialogStyles } from './policy-dialog-styles'

interface Props {
  visible: boolean
  type?: DocumentType
  /** However it was closed. */
  onClose: () => void
  /** Offers to switch to the other document. */
  switchable?: boolean
}

/** Shows one of the legal documents. */
export function PolicyDocumentModal({
  visible,
  type = DOCUMENT_TYPE.PRIVACY,
  onClose,
  switchable = false,
}: Props) {
  const styles = usePolicyDialogStyles()
  const t = useText()
  return (
    <Dialog
      visible={visible}
      width="88%"
      containerStyle={styles.box}
      onRequestClose={onClose}
      accessibilityLabel={t(DOCUMENT_TITLES[type])}
      testID="policy-document"
    >
      <Content key={type} type={type} switchable={switchable} />
    </Dialog>
  )
}

/**
 * Rendered inside `Dialog`, so `useCloseDialog` is called below the dialog that it closes.
 */
function Content({ type, switchable }: Required<Pick<Props, 'type' | 'switchable'>>) {
  const styles = usePolicyDialogStyles()
  const t = useText()
  const close = useCloseDialog()
  // `type` is only the starting value. The `key` on `Content` mounts it afresh when the caller
  // passes another type, which drops what was chosen through the links.
  const [shown, setShown] = useState(type)
  return (
    <>
      <PolicyPage type={shown} />
      {switchable && <PolicyLinks onPress={setShown} />}
      <Button
        style={styles.confirm}
        title={t('confirm')}
        onPress={close}
        testID="policy-document-confirm"
      />
    </>
  )
}
