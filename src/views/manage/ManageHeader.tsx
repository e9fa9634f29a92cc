import type { ReactNode } from 'react'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { CommonHeader } from '@/kit/CommonHeader'
import { Standing } from '@/kit/Standing'
import { useAlone } from '@/kit/useAlone'

interface Props {
  title?: string
  managing: boolean
  cancel: () => void
  save: () => Promise<void>
  /** At the end while nothing is managed. */
  action?: ReactNode
}

/** While rows are managed, "cancel" and "save" take the places of the way back and the action. */
export function ManageHeader({ title, managing, cancel, save, action }: Props) {
  const t = useText()
  const { alone } = useAlone()
  return (
    <Standing content={managing}>
      {managing ? (
        <CommonHeader
          title={title}
          placement="center"
          leftComponent={
            <Button kind="plain" title={t('cancel')} onPress={cancel} testID="manage-cancel" />
          }
          rightComponent={
            <Button
              kind="plain"
              title={t('save')}
              onPress={() => void alone(save)}
              testID="manage-save"
            />
          }
        />
      ) : (
        <CommonHeader title={title} rightComponent={action} />
      )}
    </Standing>
  )
}
