import { useAtom } from 'jotai'
import { useRef, useState } from 'react'
import { type TextKey, type TextValues, useText } from '@/i18n/i18n'
import { askToSignIn } from '@/kit/ask-to-sign-in'
import { fetchRecommendations, RecommendRefusal } from '@/services/discover'
import { recommendAtom } from '@/state/recommendations'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import type { Recommendation } from '@/types/discover'
import type { ItemType } from '@/types/item'
import { Alert } from '@/utils/overlays'
import { useDatabase } from '@/views/database-context'
import { countWorks, ownTitles } from './own-titles'
import { typeLabel } from './search-mode'

/** With fewer works the server has nothing to go by. */
const ENOUGH_WORKS = 5

/** What the server recommends for a type, from the button that asks for it to the choice of one. */
export function useRecommendations() {
  const database = useDatabase()
  const t = useText()
  const [states, setStates] = useAtom(recommendAtom)
  /** The type whose list is open. */
  const [open, setOpen] = useState<ItemType | null>(null)
  const [loading, setLoading] = useState<ItemType | null>(null)
  const [chosen, setChosen] = useState<Recommendation | null>(null)
  const asking = useRef<ItemType | null>(null)

  const say = (key: TextKey | { message: string }, values?: TextValues) =>
    Alert.show({
      title: typeof key === 'object' ? key.message : t(key, values),
      buttons: [{ text: t('confirm'), style: 'primary' }],
    })

  const load = async (type: ItemType, anew: boolean) => {
    const { uid } = store.get(userInfoAtom)
    const last = states[type]?.lastRecommendations ?? []
    const { recommendations = [], total } = await fetchRecommendations(type, last)
    const titles = recommendations.map(({ title }) => title)
    // What was given up may be recommended once more, but not again and again.
    const owned = await ownTitles(database, type, titles, anew)
    if (store.get(userInfoAtom).uid !== uid) return
    const items = recommendations.filter(({ title }) => !owned.has(title))
    const lastRecommendations = anew ? [...last, ...titles] : titles
    setStates({ [type]: { items, lastRecommendations, total } })
  }

  /** One request at a time for what is on screen; what was left meanwhile ends silently. */
  const ask = async (type: ItemType, anew: boolean) => {
    if (asking.current === type) return
    asking.current = type
    try {
      if (!anew) {
        // A record that cannot be counted may still be large enough.
        const works = await countWorks(database, type).catch(() => ENOUGH_WORKS)
        if (works < ENOUGH_WORKS) {
          say('recommend_insufficient', { type: t(typeLabel(type)) })
          return
        }
        if (asking.current !== type) return
        setOpen(type)
      }
      setLoading(type)
      await load(type, anew)
    } catch (error) {
      if (asking.current !== type) return
      console.warn('[recommend]:', error instanceof Error ? error.message : error)
      say(error instanceof RecommendRefusal ? error : 'recommend_failed')
      if (!anew) setOpen(null)
    } finally {
      if (asking.current === type) asking.current = null
      setLoading((now) => (now === type ? null : now))
    }
  }

  const close = () => {
    asking.current = null
    setOpen(null)
  }

  return {
    open,
    loading: loading !== null && loading === open,
    state: open ? states[open] : undefined,
    chosen,
    show: (type: ItemType) => {
      if (!store.get(userInfoAtom).uid) askToSignIn()
      else if (states[type]?.items.length) setOpen(type)
      else void ask(type, false)
    },
    refresh: () => {
      if (open) void ask(open, true)
    },
    close,
    choose: (item: Recommendation | null) => {
      setChosen(item)
      close()
    },
  }
}
