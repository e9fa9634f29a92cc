import { useAtomValue } from 'jotai'
import { type ReactNode, use, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { HiddenLayersContext } from '@/kit/overlays/Layer'
import { Screen } from '@/kit/Screen'
import { SignInFirst } from '@/kit/SignInFirst'
import { userConfigAtom } from '@/state/user-config'
import { userInfoAtom } from '@/state/user-info'
import { createStyles } from '@/theme/styles'
import { ListEmptyView } from '@/views/records/ListEmptyView'

/**
 * Keeps a screen for signed-in users. Visitors find it here once they have signed in; whoever's
 * sign-in ends on it keeps what they have typed, and nobody else ever sees it. Until they are back it
 * is covered: it finds no record to choose from, and would save that nothing is chosen.
 */
export function UserScreen({ children }: { children: ReactNode }) {
  const { uid } = useAtomValue(userInfoAtom)
  const { syncStatus, syncedUid } = useAtomValue(userConfigAtom)
  const t = useText()
  const styles = useStyles()
  const isHidden = use(HiddenLayersContext)
  const isFirstSync = syncStatus === 1 && syncedUid !== uid
  const [owner, setOwner] = useState(isFirstSync ? '' : uid)
  // Before the first sync a screen would find an empty record: some read it only once, and what is
  // added there may be in the record already.
  if (owner === '' && uid !== '' && (syncedUid === uid || syncStatus === -1)) setOwner(uid)

  if (owner !== '' && uid !== '' && uid !== owner) return null
  if (owner !== '') {
    const ended = uid === ''
    return (
      <>
        <View style={[styles.screen, ended && COVERED]} aria-hidden={ended}>
          <HiddenLayersContext value={isHidden || ended}>{children}</HiddenLayersContext>
        </View>
        {ended && (
          <View style={styles.cover}>
            <SignInFirst />
          </View>
        )}
      </>
    )
  }
  if (uid === '') return <SignInFirst />
  return (
    <Screen>
      <ListEmptyView text={t('person_sync_doing')} refreshing />
    </Screen>
  )
}

const COVERED: object = { visibility: 'hidden' }

const useStyles = createStyles(({ colors }) => ({
  screen: { flex: 1 },
  cover: { ...StyleSheet.absoluteFill, backgroundColor: colors.pageBackground },
}))
