/*
 * Looks through the user's lists for one made from this ranking and shows a full star if there is
 * one. A press then opens that list; without one it copies the ranking on the server, remembers
 * the new id and opens the result. `copy` carries this decision: undefined means not looked up
 * yet, null means none known, and a string is the list's id.
 */
import { useFocusEffect, useNavigation } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { useCallback, useState } from 'react'
import { useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { useAlone } from '@/kit/useAlone'
import { endingWith } from '@/services/exchange'
import { copyPublicRank, getPublicRankSourceKey, getSharedLists } from '@/services/shared-lists'
import { userInfoAtom } from '@/state/user-info'
import type { PublicRank } from '@/types/platform'
import { showMsg, whileLoading } from '@/utils/toast'
import { newListFailure } from '@/views/shared-lists/new-list-failure'

const GOLD = '#D9982B'

/** Makes a ranking a list of the user's own, or opens the one that they have made of it. */
export function RankStar({ rank }: { rank: PublicRank }) {
  const t = useText()
  const navigation = useNavigation()
  const { uid } = useAtomValue(userInfoAtom)
  const source = getPublicRankSourceKey(rank)
  /** Undefined until the user's lists have been looked through for the first time. */
  const [copy, setCopy] = useState<string | null>()
  const [lookingUp, setLookingUp] = useState(true)
  const { busy, alone } = useAlone()

  // Runs at each return to the screen, since the list may have been made or deleted elsewhere
  // meanwhile. The callback is memoized because a new one would start the lookup again at each
  // render.
  useFocusEffect(
    useCallback(() => {
      const leaving = new AbortController()
      setLookingUp(true)
      void endingWith(leaving.signal, getSharedLists).then(({ data }) => {
        // An answer for a screen already left, or for another user or ranking, must not overwrite
        // the current state.
        if (leaving.signal.aborted) return
        // Shared lists of other people can stem from the same ranking, so the owner has to match
        // too.
        const own = data?.find(({ owner, sourceRank }) => owner === uid && sourceRank === source)
        // A failed lookup keeps the id known before; if it was the first one, undefined becomes
        // null and the button can be used.
        setCopy((known) => (data ? own?.id : known) ?? null)
        setLookingUp(false)
      })
      return () => leaving.abort()
    }, [uid, source]),
  )

  const open = (listId: string) => navigation.navigate('SharedListDetail', { listId })
  const make = async () => {
    const { data, error } = await copyPublicRank(rank)
    if (!data?.id) return showMsg(newListFailure(t, error, t('add_failed')))
    setCopy(data.id)
    // The user may have gone on during the copying, and is then not pulled away to the new list.
    if (navigation.isFocused()) open(data.id)
  }
  // `alone` guards the copying, so that a second press during it does not make a second list.
  const press = () => (copy ? open(copy) : alone(() => whileLoading(make)))

  return (
    <IconButton
      name={copy ? 'star' : 'star-outline'}
      color={copy ? GOLD : undefined}
      // Later looks at the lists are not to be seen.
      disabled={copy === undefined}
      onPress={press}
      aria-busy={lookingUp || busy}
      accessibilityLabel={t(copy ? 'global_rank_view_mine' : 'global_rank_to_mine')}
      testID="rank-star"
    />
  )
}
