/*
 * Shows a policy document with an agree and a disagree button, and opens either document in a
 * second dialog for reading. The overlay comes and goes through `handle`, while the second dialog
 * follows the local `reading` flag. Both draw the same `type`, so a link changes the page in the
 * overlay along with the one in the reader.
 */
import { useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { GlobalOverlay } from '@/kit/overlays/GlobalOverlay'
import type { OverlayHandle } from '@/utils/overlays'
import { DOCUMENT_TITLES, DOCUMENT_TYPE, type DocumentType } from './PolicyDocument'
import { PolicyDocumentModal } from './PolicyDocumentModal'
import { PolicyLinks } from './PolicyLinks'
import { PolicyPage } from './PolicyPage'
import { usePolicyDialogStyles } from './policy-dialog-styles'

interface Props {
  /** Shows and hides it. */
  handle: OverlayHandle<void>
  agree: () => void
  disagree: () => void
}

/** Asks for the consent to the policies. To leave it without a button is no answer. */
export function PolicyDialogView({ handle, agree, disagree }: Props) {
  const styles = usePolicyDialogStyles()
  const t = useText()
  const [type, setType] = useState<DocumentType>(DOCUMENT_TYPE.PRIVACY)
  const [reading, setReading] = useState(false)

  const read = (next: DocumentType) => {
    // This outlasts the reader: after it closes, the overlay's page stays with the document opened
    // last.
    setType(next)
    setReading(true)
  }
  return (
    <>
      <GlobalOverlay
        handle={handle}
        label={() => t(DOCUMENT_TITLES[type])}
        width="84%"
        containerStyle={styles.box}
        testID="policy-dialog"
      >
        {(_options, close) => {
          // Closing comes first and its result decides: the owner hears an answer only when
          // `close` returns something truthy, so a press for which it does not leaves `agree` and
          // `disagree` uncalled.
          const answer = (tell: () => void) => () => {
            if (close()) tell()
          }
          return (
            <>
              <PolicyPage type={type} />
              <View style={styles.line} />
              <PolicyLinks onPress={read} />
              <View style={styles.buttons}>
                <Button
                  kind="secondary"
                  style={styles.half}
                  title={t('disagree')}
                  onPress={answer(disagree)}
                  testID="policy-disagree"
                />
                <Button
                  style={styles.half}
                  title={t('agree')}
                  onPress={answer(agree)}
                  testID="policy-agree"
                />
              </View>
            </>
          )
        }}
      </GlobalOverlay>
      <PolicyDocumentModal visible={reading} type={type} onClose={() => setReading(false)} />
    </>
  )
}
