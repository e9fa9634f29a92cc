import { useEffect, useState } from 'react'
import { selectedChannelAtom, selectedLabelAtom } from '@/state/hand-over'
import { store } from '@/state/store'
import type { Selection } from './add-work'

const NOTHING: Selection = { labels: [], ranks: [] }

/** The labels and lists chosen in the form; the picker hands back one kind at a time. */
export function useSelection() {
  const [selection, setSelection] = useState(NOTHING)
  useEffect(() => {
    store.set(selectedChannelAtom, [])
    const stop = store.sub(selectedLabelAtom, () => {
      const { labels, ranks } = store.get(selectedLabelAtom)
      setSelection((own) => ({ labels: labels ?? own.labels, ranks: ranks ?? own.ranks }))
    })
    return () => {
      stop()
      store.set(selectedLabelAtom, NOTHING)
      store.set(selectedChannelAtom, [])
    }
  }, [])
  return [selection, setSelection] as const
}
