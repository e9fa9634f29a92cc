import { useAtomValue } from 'jotai'
import { type ReactNode, useState } from 'react'
import { useText } from '@/i18n/i18n'
import { CommonHeader } from '@/kit/CommonHeader'
import { SignInFirst } from '@/kit/SignInFirst'
import { userConfigAtom } from '@/state/user-config'
import { userInfoAtom } from '@/state/user-info'
import { ListEmptyView } from '@/views/records/ListEmptyView'

/**
 * Keeps a screen for signed-in users. Visitors find it here once they have signed in; whoever's
 * sign-in ends on it keeps what they have typed.
 */
export function UserScreen({ children }: { children: ReactNode }) {
  const { uid } = useAtomValue(userInfoAtom)
  const { syncStatus, syncedUid } = useAtomValue(userConfigAtom)
  const t = useText()
  const [open, setOpen] = useState(uid !== '')
  // Before the first sync a screen would find an empty record, and some read it only once.
  if (!open && uid !== '' && (syncedUid === uid || syncStatus === -1)) setOpen(true)

  if (open) return children
  if (uid === '') return <SignInFirst />
  return (
    <>
      <CommonHeader />
      <ListEmptyView text={t('person_sync_doing')} refreshing />
    </>
  )
}
