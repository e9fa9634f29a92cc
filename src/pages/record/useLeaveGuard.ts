import { useNavigation, usePreventRemove } from '@react-navigation/native'
import { useEffect, useState } from 'react'
import { Keyboard } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Alert, type AlertButton } from '@/utils/overlays'

interface Guard {
  /** Leaving would lose something. */
  unsaved: boolean
  /** Something runs or lies over the screen: nobody leaves now. */
  busy: boolean
  /** Saves and then leaves; without it there is no such button. */
  save?: () => void
  /** What was not saved is given up. */
  discard?: () => void
}

/** Asks before a form with changes is left. The screen itself leaves by the function that it gets. */
export function useLeaveGuard({ unsaved, busy, save, discard }: Guard) {
  const t = useText()
  const navigation = useNavigation()
  const [exit, setExit] = useState<() => void>()

  usePreventRemove(!exit && (unsaved || busy), ({ data: { action } }) => {
    if (busy) return
    Keyboard.dismiss()
    const leave = () => {
      discard?.()
      setExit(() => () => navigation.dispatch(action))
    }
    const keep: AlertButton = { text: t('entry_keep') }
    const drop: AlertButton = { text: t('entry_discard'), style: 'destructive', onPress: leave }
    const last: AlertButton[] = save
      ? [{ text: t('entry_leave'), style: 'primary', onPress: save }]
      : []
    Alert.show({ title: t('entry_exit'), buttons: [keep, drop, ...last] })
  })
  // Only now does nothing hold the screen back.
  useEffect(() => exit?.(), [exit])

  return (leave: () => void) => setExit(() => leave)
}
