import { useCallback, useEffect, useRef, useState } from 'react'
import { t } from '@/i18n/i18n'
import { type DraftFeed, draftFeedAtom } from '@/state/note-draft'
import { store } from '@/state/store'
import { Alert } from '@/utils/overlays'
import { EditorProxy } from './editor/bridge'
import { command } from './editor/useFormats'

const SAVE_EVERY_MS = 3000
const EMPTY = ['', '<p></p>']

interface Options {
  /** Only a new note has a draft. */
  isNew: boolean
  itemId: string | undefined
  /** The work of a draft that the user takes up again. */
  onItem: (id: string) => void
}

/** Keeps what is written of a new note, and offers it again after it was left or lost. */
export function useNoteDraft({ isNew, itemId, onItem }: Options) {
  // Not before the user has decided about the draft that is there.
  const [decided, setDecided] = useState(false)
  const sent = useRef(false)

  const save = useCallback(async () => {
    if (!isNew || !decided || sent.current) return
    try {
      const { content } = (await EditorProxy.current?.getContent()) ?? { content: '' }
      if (EMPTY.includes(content) || sent.current) return
      const draft: DraftFeed = itemId ? { item: itemId, feed: content } : { feed: content }
      await store.set(draftFeedAtom, draft)
    } catch {
      // The next reading may succeed; until then the last draft stays.
    }
  }, [isNew, decided, itemId])

  useEffect(() => {
    const timer = setInterval(save, SAVE_EVERY_MS)
    return () => clearInterval(timer)
  }, [save])

  const clear = () => store.set(draftFeedAtom, '')

  const restore = async ({ item, feed }: DraftFeed) => {
    try {
      await EditorProxy.current?.trigger('setContent', feed)
      if (item) onItem(item)
      await clear()
    } catch (error) {
      console.warn('[draft]:', error)
    }
  }

  /** Asks whether to go on with a draft; to be called once the editor can show it. */
  const offer = async () => {
    if (!isNew || decided) return
    await draftFeedAtom.load()
    const draft = store.get(draftFeedAtom)
    if (!draft) {
      setDecided(true)
      return
    }
    Alert.show({
      title: t('feed_input_use_last'),
      onClose: () => setDecided(true),
      onConfirm: () => void restore(draft),
      onCancel: () => {
        void clear()
        command('focus')
      },
    })
  }

  /** The note is in the record: what the page still answers is no draft. */
  const finish = () => {
    sent.current = true
    if (isNew) void clear()
  }

  return { offer, save, finish }
}
