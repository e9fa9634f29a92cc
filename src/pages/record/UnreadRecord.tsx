import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Loading } from '@/kit/Loading'
import { createStyles } from '@/theme/styles'

interface Props {
  /** The record cannot be read; otherwise it is on its way. */
  failed: boolean
  onRetry: () => void
}

/** Stands in the place of a form until its record has been read. */
export function UnreadRecord({ failed, onRetry }: Props) {
  const styles = useStyles()
  const t = useText()
  if (!failed) return <Loading />
  return (
    <Button
      kind="plain"
      style={styles.retry}
      title={t('entry_load')}
      onPress={onRetry}
      testID="entry-retry"
    />
  )
}

const useStyles = createStyles(() => ({ retry: { flex: 1 } }))
