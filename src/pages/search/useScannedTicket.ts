import { useFocusEffect, useNavigation } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { useCallback, useEffect, useRef, useState } from 'react'
import { scanTicketAtom } from '@/state/hand-over'
import { store } from '@/state/store'

/** The way from a film, found or entered by hand, to the form of its ticket; a preview is no screen. */
const WAY: readonly (string | undefined)[] = ['UserItemEdit', 'ItemDetail', 'TicketEdit']

/**
 * The scanned ticket that waits for its film, if this search is for one. It waits nowhere else: a work
 * that is tapped or added on another screen has nothing to do with it.
 */
export function useScannedTicket() {
  const navigation = useNavigation()
  const [own] = useState(() => store.get(scanTicketAtom))
  const setAside = useRef(false)
  useFocusEffect(
    useCallback(() => {
      if (setAside.current) store.set(scanTicketAtom, own)
      setAside.current = false
      return () => {
        const onTop = navigation.getState()?.routes.at(-1)?.name
        if (!own || store.get(scanTicketAtom) !== own || WAY.includes(onTop)) return
        store.set(scanTicketAtom, null)
        setAside.current = true
      }
    }, [navigation, own]),
  )
  // Whoever scans another ticket has given this one up.
  useEffect(
    () =>
      store.sub(scanTicketAtom, () => {
        const present = store.get(scanTicketAtom)
        if (present && present !== own) setAside.current = false
      }),
    [own],
  )
  // The whole way can end at once, as when somebody else signs in.
  useEffect(
    () => () => {
      if (own && store.get(scanTicketAtom) === own) store.set(scanTicketAtom, null)
    },
    [own],
  )
  return useAtomValue(scanTicketAtom)
}
